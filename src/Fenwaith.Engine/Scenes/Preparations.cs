using System.Threading.Tasks;

namespace Fenwaith.Engine;

/// <summary>Generates meshes and textures for scenes and templates on background threads. See <see cref="PreparesAttribute"/>.</summary>
internal static class Preparations
{
    private static readonly List<(string Start, Action<string> Work)> _known = [];
    private static readonly Dictionary<string, Task> _begun = [];

    public static bool AreDone => _begun.Values.All(static task => task.IsCompleted);

    public static void Define(string start, Action<string> work) => _known.Add((start, work));

    public static Task Begin(string path)
    {
        if (_begun.TryGetValue(path, out var begun)) return begun;
        var tasks = _known
            .Where(known => path.StartsWith(known.Start, StringComparison.Ordinal))
            .Select(known => Task.Run(() => Do(known.Work, path)));
        return _begun[path] = Task.WhenAll(tasks);
    }

    /// <summary>Whether everything for that path is ready. Tests that drive the clock wait here, so that every run is the same.</summary>
    public static bool Has(string path)
    {
        var task = Begin(path);
        if (!Clock.IsReal) task.Wait();
        return task.IsCompleted;
    }

    private static void Do(Action<string> work, string path)
    {
        try { work(path); }
        catch (Exception) { } // the code that uses the resource runs into the same exception, and logs it
    }

    public static void Finish() => Task.WaitAll([.. _begun.Values]);

    public static void Reset()
    {
        _known.Clear();
        _begun.Clear();
    }
}
