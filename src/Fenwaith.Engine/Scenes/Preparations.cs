namespace Fenwaith.Engine;

/// <summary>Generates meshes and textures for scenes and templates on background threads.</summary>
internal static class Preparations
{
    private static readonly List<(string Prefix, Action<string> Prepare)> _preparations = [];
    private static readonly Dictionary<string, Task> _tasks = [];

    public static bool AreAllDone => _tasks.Values.All(static task => task.IsCompleted);

    public static void Define(string prefix, Action<string> prepare) => _preparations.Add((prefix, prepare));

    public static Task Begin(string path)
    {
        if (_tasks.TryGetValue(path, out var existingTask)) return existingTask;
        var tasks = _preparations
            .Where(preparation => path.StartsWith(preparation.Prefix, StringComparison.Ordinal))
            .Select(preparation => Task.Run(() => RunPreparation(preparation.Prepare, path)));
        return _tasks[path] = Task.WhenAll(tasks);
    }

    /// <summary>Whether the resources for a path are ready. Waits for them if a test controls the clock.</summary>
    public static bool IsDone(string path)
    {
        var task = Begin(path);
        if (!Clock.IsRealTime) task.Wait();
        return task.IsCompleted;
    }

    private static void RunPreparation(Action<string> prepare, string path)
    {
        try { prepare(path); }
        catch (Exception) { } // the code that uses the resource gets it again, and logs it
    }

    public static void Finish() => Task.WaitAll([.. _tasks.Values]);

    public static void Reset()
    {
        _preparations.Clear();
        _tasks.Clear();
    }
}
