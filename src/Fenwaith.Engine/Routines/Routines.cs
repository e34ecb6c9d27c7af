namespace Fenwaith.Engine;

/// <summary>All running routines, in the order in which they were started.</summary>
internal static class Routines
{
    private static readonly List<Routine> _routines = [];

    public static Routine Begin(Component owner, IEnumerator<Wait> steps)
    {
        var routine = new Routine(owner, steps, action: null);
        if (routine.IsFinished) return routine;
        routine.Continue();
        if (!routine.IsFinished) _routines.Add(routine);
        return routine;
    }

    public static Routine Begin(Component owner, Wait wait, Action action)
    {
        var routine = new Routine(owner, steps: null, action);
        if (routine.IsFinished) return routine;
        routine.StartWait(wait);
        _routines.Add(routine);
        return routine;
    }

    /// <summary>Continues all routines that are due, except those that are started during this pass.</summary>
    public static void ContinueRoutines(bool isAfterDrawing)
    {
        var count = _routines.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = _routines[i];
            if (!routine.IsFinished && routine.IsDue(isAfterDrawing)) routine.Continue();
        }
        _routines.RemoveAll(static routine => routine.IsFinished);
    }

    public static void Reset() => _routines.Clear();
}
