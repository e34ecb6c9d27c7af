namespace Fenwaith.Engine;

/// <summary>Calls OnStarted on new components, and then the callbacks that run in each frame or physics step.</summary>
/// <remarks>Components add themselves when they become live, and remove themselves when they stop being so.</remarks>
internal static class UpdatePasses
{
    private static readonly UpdatePass _framePass =
        new(Callbacks.OnFrame, static c => c.OnFrame(), static (Component c) => ref c.FramePassIndex);

    private static readonly UpdatePass _lateFramePass =
        new(Callbacks.OnLateFrame, static c => c.OnLateFrame(), static (Component c) => ref c.LateFramePassIndex);

    private static readonly UpdatePass _physicsStepPass =
        new(Callbacks.OnPhysicsStep, static c => c.OnPhysicsStep(), static (Component c) => ref c.PhysicsPassIndex);

    private static readonly UpdatePass[] _passes = [_framePass, _lateFramePass, _physicsStepPass];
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

    /// <summary>Adds a component to the passes whose callback it overrides.</summary>
    public static void Add(Component component)
    {
        foreach (var pass in _passes) pass.Add(component);
    }

    public static void Remove(Component component)
    {
        foreach (var pass in _passes) pass.Remove(component);
    }

    public static void NotifyFocus(bool hasFocus) =>
        NotifyAll(Callbacks.OnFocusChanged, hasFocus, static (component, hasFocus) => component.OnFocusChanged(hasFocus));

    public static void NotifyPause(bool isPaused) =>
        NotifyAll(Callbacks.OnPauseChanged, isPaused, static (component, isPaused) => component.OnPauseChanged(isPaused));

    private static void NotifyAll(Callbacks callback, bool argument, Action<Component, bool> call)
    {
        var components = new List<Component>(); // collected first, because the callbacks may change the scenes
        foreach (var root in Scenes.Roots) root.GetBelow(components);
        foreach (var component in components) component.CallIfLive(callback, argument, call);
    }

    public static void Reset()
    {
        foreach (var pass in _passes) pass.Reset();
        _startQueue.Clear();
    }
}
