namespace Fenwaith.Engine;

/// <summary>The lists of components that are updated in each frame and each physics step.</summary>
internal static class Passes
{
    private static readonly Pass
        _frame = new(Callbacks.Frame, static c => c.Frame(), static (Component c) => ref c.FrameSlot),
        _lateFrame = new(Callbacks.LateFrame, static c => c.LateFrame(), static (Component c) => ref c.LateFrameSlot),
        _physicsStep = new(Callbacks.PhysicsStep, static c => c.PhysicsStep(), static (Component c) => ref c.PhysicsStepSlot);

    private static readonly List<Component> _starting = [];

    public static void RunFrame() => _frame.Run();
    public static void LateFrame() => _lateFrame.Run();
    public static void PhysicsStep() => _physicsStep.Run();

    public static void QueueStart(Component component) => _starting.Add(component);

    /// <summary>Runs `Started` of all new components, including those that are added while it runs.</summary>
    public static void Start()
    {
        for (var i = 0; i < _starting.Count; i++) _starting[i].Start();
        _starting.Clear();
    }

    public static void Add(Component component)
    {
        _frame.Add(component);
        _lateFrame.Add(component);
        _physicsStep.Add(component);
    }

    public static void Remove(Component component)
    {
        _frame.Remove(component);
        _lateFrame.Remove(component);
        _physicsStep.Remove(component);
    }

    public static void NotifyFocus(bool has) => Notify(Scenes.Roots, Callbacks.FocusChanged, has);
    public static void NotifyPause(bool on) => Notify(Scenes.Roots, Callbacks.PauseChanged, on);

    private static void Notify(IEnumerable<Node> roots, Callbacks what, bool state)
    {
        var everyone = new List<Component>();
        foreach (var root in roots) root.GetBelow(everyone);
        foreach (var component in everyone)
        {
            if (!component.IsLive || (component.Answers & what) == 0) continue;
            try
            {
                if (what == Callbacks.FocusChanged) component.FocusChanged(state);
                else component.PauseChanged(state);
            }
            catch (Exception error) { Log.Exception(error, component); }
        }
    }

    public static void Reset()
    {
        _frame.Reset();
        _lateFrame.Reset();
        _physicsStep.Reset();
        _starting.Clear();
    }
}

/// <summary>
/// Calls one callback on a list of components, in the order in which they became live. Components that are added during a run are first
/// called in the next run; removed components are skipped immediately.
/// </summary>
internal sealed class Pass(Callbacks kind, Action<Component> call, Pass.SlotGetter slot)
{
    public delegate ref int SlotGetter(Component component);

    private readonly List<Component?> _members = [];
    private int _gaps;

    public void Add(Component component)
    {
        if ((component.Answers & kind) == 0 || slot(component) >= 0) return;
        slot(component) = _members.Count;
        _members.Add(component);
    }

    public void Remove(Component component)
    {
        ref var at = ref slot(component);
        if (at < 0) return;
        _members[at] = null;
        at = -1;
        _gaps++;
    }

    public void Run()
    {
        if (_gaps > 0) CloseGaps();
        var count = _members.Count;
        for (var i = 0; i < count; i++)
        {
            if (_members[i] is not { } member) continue;
            Controls.RunningComponent = member;
            try { call(member); }
            catch (Exception error) { Log.Exception(error, member); }
        }
        Controls.RunningComponent = null;
    }

    private void CloseGaps()
    {
        var to = 0;
        for (var from = 0; from < _members.Count; from++)
        {
            if (_members[from] is not { } member) continue;
            slot(member) = to;
            _members[to++] = member;
        }
        _members.RemoveRange(to, _members.Count - to);
        _gaps = 0;
    }

    public void Reset()
    {
        foreach (var member in _members)
            if (member != null) slot(member) = -1;
        _members.Clear();
        _gaps = 0;
    }
}
