using System.Threading.Tasks;

namespace Fenwaith.Engine;

/// <summary>Shapes and pictures that scenes and templates will ask for, worked out beside the game. See <see cref="PreparesAttribute"/>.</summary>
internal static class Preparations
{
    private static readonly List<(string Start, Action<string> Work)> _known = [];
    private static readonly HashSet<string> _begun = [];
    private static readonly List<Task> _running = [];

    public static bool AreDone => _running.TrueForAll(static task => task.IsCompleted);

    public static void Define(string start, Action<string> work) => _known.Add((start, work));

    public static void Begin(string path)
    {
        if (!_begun.Add(path)) return;
        foreach (var (start, work) in _known)
            if (path.StartsWith(start, StringComparison.Ordinal)) _running.Add(Task.Run(() => Do(work, path)));
    }

    private static void Do(Action<string> work, string path)
    {
        try { work(path); }
        catch (Exception) { } // whoever asks for the thing meets the same failure, and tells it
    }

    public static void Finish()
    {
        foreach (var task in _running) task.Wait();
        _running.Clear();
    }

    public static void Reset()
    {
        _known.Clear();
        _begun.Clear();
        _running.Clear();
    }
}
