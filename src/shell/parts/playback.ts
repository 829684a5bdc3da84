/** Plays a video with its sound, or without where a browser lets none out before the first tap. */
export async function play(video: HTMLVideoElement) {
  // one that couldn't be loaded is asked for anew
  if (video.error) video.load()
  video.muted = false
  await video.play().catch(error => {
    // one that was paused meanwhile says so too, and stays paused
    if (error.name !== 'NotAllowedError') return
    video.muted = true
    return video.play().catch(() => {})
  })
}

/** Ends a video for good. One that is only taken off the page may go on sounding, and keeps what it has loaded. */
export function release(video: HTMLVideoElement) {
  video.pause()
  video.removeAttribute('src')
  video.load()
}

/** Holds a video, or lets it go on. */
export const togglePlay = (video: HTMLVideoElement) => (video.paused ? play(video) : video.pause())
