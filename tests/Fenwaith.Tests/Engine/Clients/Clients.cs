namespace Fenwaith.Tests;

/// <summary>Several clients on one clock: each frame they are stepped in turn.</summary>
public sealed class Clients : IDisposable
{
    /// <summary>Each is a tenth of a second. Until a war's battle has begun, it takes more than a minute.</summary>
    private const int LeastSteps = 1000;

    private readonly Client[] _all;

    /// <param name="folder">For the files of the first one.</param>
    /// <param name="server">What their players name on the command line.</param>
    public Clients(int count, bool hasContent = false, string folder = "", string server = "")
    {
        _all = new Client[count];
        for (var number = 0; number < count; number++)
            _all[number] = new(seed: number + 1, number == 0 ? folder : "", hasContent, server);
    }

    public int Count => _all.Length;
    public Client this[int number] => _all[number];

    /// <summary>Seconds that have passed; a server or a link in memory is stepped by it.</summary>
    public double Now { get; private set; }

    /// <summary>Runs before the clients in each frame.</summary>
    public Action<double>? BetweenFrames { get; init; }

    public void Advance(double seconds, double frame = 1 / 60.0, int asleep = -1)
    {
        for (var end = Now + seconds; Now < end - 1e-6;)
        {
            Now += frame;
            BetweenFrames?.Invoke(Now);
            for (var i = 0; i < Count; i++)
                if (i != asleep) _all[i].Step(frame);
        }
    }

    /// <summary>
    /// Goes on until something has come that a server answers in its own time. On a busy machine the first frames alone may
    /// take minutes, so the games have their own seconds too before it is too late. Their frames then last longer: a game whose clock
    /// fell behind the server's would never begin a battle.
    /// </summary>
    /// <param name="state">What is so instead.</param>
    public void Until(Func<bool> isSo, Func<string> state, int atMost = 180)
    {
        const int frames = 6;
        var begun = Environment.TickCount64;
        var last = begun;
        for (var steps = 0; !isSo(); steps++)
        {
            var now = Environment.TickCount64;
            if (now > begun + 1000 * atMost && steps > LeastSteps) throw new TimeoutException(state());
            var passed = Math.Max(0.1, (now - last) / 1000.0);
            last = now;
            Advance(passed, passed / frames);
        }
    }

    public void Dispose()
    {
        foreach (var client in _all) client.Dispose();
    }
}
