using System.Threading.Tasks;

namespace Fenwaith.Engine;

/// <summary>Generates meshes and textures for scenes and templates on background threads. See <see cref="PreparesAttribute"/>.</summary>
internal static class Preparations
{
    private static readonly List<(string Start, Action<string> Work)> _workByPrefix = [];
    private static readonly Dictionary<string, Task> _tasks = [];

    public static bool AreDone => _tasks.Values.All(static task => task.IsCompleted);

    public static void Define(string start, Action<string> work) => _workByPrefix.Add((start, work));

    public static Task Begin(string path)
    {
        if (_tasks.TryGetValue(path, out var begun)) return begun;
        var tasks = _workByPrefix
            .Where(known => path.StartsWith(known.Start, StringComparison.Ordinal))
            .Select(known => Task.Run(() => RunWork(known.Work, path)));
        return _tasks[path] = Task.WhenAll(tasks);
    }

    /// <summary>
    /// Whether everything for a path is ready. Tests that control the clock block here until it is, so that every run is the same.
    /// </summary>
    public static bool IsDone(string path)
    {
        var task = Begin(path);
        if (!Clock.IsRealTime) task.Wait();
        return task.IsCompleted;
    }

    private static void RunWork(Action<string> work, string path)
    {
        try { work(path); }
        catch (Exception) { } // the code that uses the resource gets the same exception and logs it
    }

    public static void Finish() => Task.WaitAll([.. _tasks.Values]);

    public static void Reset()
    {
        _workByPrefix.Clear();
        _tasks.Clear();
    }
}
