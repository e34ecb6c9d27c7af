namespace Fenwaith.Tests;

/// <summary>Several game clients with a common clock. In each frame, they run one after the other.</summary>
public sealed class Clients : IDisposable
{
    /// <summary>
    /// The minimum number of steps before a wait times out. A step is at least a tenth of a second, and the battle of a clan war only
    /// begins after more than a minute.
    /// </summary>
    private const int MinSteps = 1000;

    private readonly Client[] _all;

    /// <param name="folder">The data folder of the first game. The others use temporary ones.</param>
    /// <param name="server">The server address on the games' command lines.</param>
    public Clients(int count, bool hasContent = false, string folder = "", string server = "")
    {
        _all = new Client[count];
        for (var number = 0; number < count; number++)
            _all[number] = new(seed: number + 1, number == 0 ? folder : "", hasContent, server);
    }

    public int Count => _all.Length;
    public Client this[int number] => _all[number];

    /// <summary>Seconds since the start, by the games' common clock.</summary>
    public double Now { get; private set; }

    /// <summary>Called in each frame before the games run.</summary>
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
    /// Advances until the condition is true. Meant for results that a server delivers in real time. The wait only times out when both the
    /// real time and the games' time have run out, because on a busy machine the first frames alone may take minutes. On a slow machine,
    /// each frame covers more time: a game whose clock falls behind the server's would never start a battle.
    /// </summary>
    /// <param name="state">Describes the current state for the message of the exception.</param>
    public void Until(Func<bool> isSo, Func<string> state, int atMost = 180)
    {
        const int frames = 6;
        var begun = Environment.TickCount64;
        var last = begun;
        for (var steps = 0; !isSo(); steps++)
        {
            var now = Environment.TickCount64;
            if (now > begun + 1000 * atMost && steps > MinSteps)
                throw new TimeoutException(state());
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
