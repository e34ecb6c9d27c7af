namespace Fenwaith.Engine;

/// <summary>Calls a component's callback if its class overrides it. Errors are logged, not thrown.</summary>
internal static class CallbackCalls
{
    public static void Call(this Component component, Callbacks callback, Action<Component> call) =>
        component.Call(callback, call, static (component, call) => call(component));

    public static void CallIfLive<T>(this Component component, Callbacks callback, T argument, Action<Component, T> call)
    {
        if (component.IsLive) component.Call(callback, argument, call);
    }

    /// <param name="argument">Passed on to the call, because capturing it would make garbage.</param>
    private static void Call<T>(this Component component, Callbacks callback, T argument, Action<Component, T> call)
    {
        if (!component.Overrides(callback)) return;
        try { call(component, argument); }
        catch (Exception error) { Log.Exception(error, component); }
    }
}
