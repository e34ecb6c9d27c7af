namespace Fenwaith.Tests;

/// <summary>Several clients on one clock: each frame they are stepped in turn.</summary>
public sealed class Clients : IDisposable
{
    private readonly Client[] _all;

    /// <param name="folder">For the files of the first one.</param>
    /// <param name="server">What their players name on the command line.</param>
    public Clients(int count, bool hasContent = false, string folder = "", string server = "") =>
        _all = [.. Enumerable.Range(0, count).Select(number => new Client(seed: number + 1, number == 0 ? folder : "", hasContent, server))];

    public int Count => _all.Length;
    public Client this[int number] => _all[number];

    /// <summary>Seconds that have passed; a server or a link in memory is stepped by it.</summary>
    public double Now { get; private set; }

    /// <summary>Runs before the clients in each frame.</summary>
    public Action<double>? BetweenFrames { get; init; }

    public void Advance(double seconds, double frame = 1 / 60.0)
    {
        for (var end = Now + seconds; Now < end - 1e-6;)
        {
            Now += frame;
            BetweenFrames?.Invoke(Now);
            foreach (var client in _all) client.Step(frame);
        }
    }

    public void Dispose()
    {
        foreach (var client in _all) client.Dispose();
    }
}
