package com.shuobei.alipay;

import com.alipay.sdk.app.AuthTask;
import com.alipay.sdk.app.PayTask;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.util.Map;
import java.util.function.Supplier;

/** Hands texts signed by our server to Alipay, and what it says to the app: `resultStatus`, `result` and `memo`. */
@CapacitorPlugin(name = "Alipay")
public class AlipayPlugin extends Plugin {

    @PluginMethod
    public void pay(PluginCall call) {
        String order = call.getString("order");
        answer(call, () -> new PayTask(getActivity()).payV2(order, true));
    }

    @PluginMethod
    public void signIn(PluginCall call) {
        String info = call.getString("info");
        answer(call, () -> new AuthTask(getActivity()).authV2(info, true));
    }

    /** Alipay keeps its caller waiting until the person is back, so each question has a thread of its own. */
    private void answer(PluginCall call, Supplier<Map<String, String>> question) {
        new Thread(() -> {
            try {
                JSObject answer = new JSObject();
                question.get().forEach(answer::put);
                call.resolve(answer);
            } catch (Exception error) {
                call.reject("Alipay can't be asked", error);
            }
        }).start();
    }
}
