using System.Threading.Tasks;

namespace Fenwaith.Engine;

/// <summary>
/// Shapes and pictures that scenes and templates will ask for, worked out beside the game. See <see cref="PreparesAttribute"/>.
/// </summary>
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

    /// <summary>A test that moves the clock by hand waits here, so that it sees the same in each run.</summary>
    public static bool Has(string path)
    {
        var task = Begin(path);
        if (!Clock.IsReal) task.Wait();
        return task.IsCompleted;
    }

    private static void Do(Action<string> work, string path)
    {
        try { work(path); }
        catch (Exception) { } // whoever asks for the thing meets the same failure, and tells it
    }

    public static void Finish() => Task.WaitAll([.. _begun.Values]);

    public static void Reset()
    {
        _known.Clear();
        _begun.Clear();
    }
}
