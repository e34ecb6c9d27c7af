namespace Fenwaith.Engine;

/// <summary>The lists of components that are updated in each frame and each physics step.</summary>
internal static class UpdatePasses
{
    private static readonly UpdatePass
        _framePass = new(Callbacks.OnFrame, static c => c.OnFrame(), static (Component c) => ref c.FramePassIndex),
        _lateFramePass = new(Callbacks.OnLateFrame, static c => c.OnLateFrame(), static (Component c) => ref c.LateFramePassIndex),
        _physicsStepPass = new(Callbacks.OnPhysicsStep, static c => c.OnPhysicsStep(), static (Component c) => ref c.PhysicsPassIndex);

    private static readonly List<Component> _startQueue = [];

    public static void RunFrame() => _framePass.Run();
    public static void RunLateFrame() => _lateFramePass.Run();
    public static void RunPhysicsStep() => _physicsStepPass.Run();

    public static void QueueStart(Component component) => _startQueue.Add(component);

    /// <summary>Calls OnStarted on all new components, including those that are added in the meantime.</summary>
    public static void StartComponents()
    {
        for (var i = 0; i < _startQueue.Count; i++) _startQueue[i].CallOnStarted();
        _startQueue.Clear();
    }

    public static void Add(Component component)
    {
        _framePass.Add(component);
        _lateFramePass.Add(component);
        _physicsStepPass.Add(component);
    }

    public static void Remove(Component component)
    {
        _framePass.Remove(component);
        _lateFramePass.Remove(component);
        _physicsStepPass.Remove(component);
    }

    public static void NotifyFocus(bool hasFocus) =>
        Notify(Scenes.Roots, Callbacks.OnFocusChanged, component => component.OnFocusChanged(hasFocus));

    public static void NotifyPause(bool isPaused) =>
        Notify(Scenes.Roots, Callbacks.OnPauseChanged, component => component.OnPauseChanged(isPaused));

    private static void Notify(IEnumerable<Node> roots, Callbacks callback, Action<Component> invoke)
    {
        var components = new List<Component>();
        foreach (var root in roots) root.GetBelow(components);
        foreach (var component in components)
        {
            if (!component.IsLive || (component.OverriddenCallbacks & callback) == 0) continue;
            try { invoke(component); }
            catch (Exception error) { Log.Exception(error, component); }
        }
    }

    public static void Reset()
    {
        _framePass.Reset();
        _lateFramePass.Reset();
        _physicsStepPass.Reset();
        _startQueue.Clear();
    }
}
