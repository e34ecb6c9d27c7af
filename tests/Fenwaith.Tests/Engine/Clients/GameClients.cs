namespace Fenwaith.Tests;

/// <summary>Several game clients with a shared clock. In each frame, they run one after the other.</summary>
public sealed class GameClients : IDisposable
{
    /// <summary>
    /// Waits don't time out before this many steps. They cover at least 100 seconds, because the battle of a clan war only begins after
    /// more than a minute.
    /// </summary>
    private const int MinSteps = 1000;

    private readonly Client[] _clients;

    /// <param name="dataFolder">The data folder of the first game. The others use temporary ones.</param>
    /// <param name="serverAddress">The server address on the games' command lines.</param>
    public GameClients(int count, bool hasContent = false, string dataFolder = "", string serverAddress = "")
    {
        _clients = new Client[count];
        for (var index = 0; index < count; index++)
            _clients[index] = new(seed: index + 1, index == 0 ? dataFolder : "", hasContent, serverAddress);
    }

    public int Count => _clients.Length;
    public Client this[int index] => _clients[index];

    /// <summary>Seconds since the start, by the games' common clock.</summary>
    public double Now { get; private set; }

    /// <summary>Called in each frame before the games run.</summary>
    public Action<double>? BeforeFrame { get; init; }

    public void Advance(double seconds, double frameSeconds = 1 / 60.0, int sleepingIndex = -1)
    {
        for (var endTime = Now + seconds; Now < endTime - 1e-6;)
        {
            Now += frameSeconds;
            BeforeFrame?.Invoke(Now);
            for (var i = 0; i < Count; i++)
                if (i != sleepingIndex) _clients[i].RunFrame(frameSeconds);
        }
    }

    /// <summary>
    /// Advances until the condition is true. Use this to wait for a server that runs in real time: the games' clocks keep up with it, and
    /// slow first frames don't cause a timeout.
    /// </summary>
    /// <param name="describeState">Describes the current state for the message of the exception.</param>
    public void AdvanceUntil(Func<bool> condition, Func<string> describeState, int timeoutSeconds = 180)
    {
        const int framesPerStep = 6;
        var startMilliseconds = Environment.TickCount64;
        var lastMilliseconds = startMilliseconds;
        for (var stepCount = 0; !condition(); stepCount++)
        {
            var currentMilliseconds = Environment.TickCount64;
            if (currentMilliseconds > startMilliseconds + 1000 * timeoutSeconds && stepCount > MinSteps)
                throw new TimeoutException(describeState());
            var elapsedSeconds = Math.Max(0.1, (currentMilliseconds - lastMilliseconds) / 1000.0);
            lastMilliseconds = currentMilliseconds;
            Advance(elapsedSeconds, elapsedSeconds / framesPerStep);
        }
    }

    public void Dispose()
    {
        foreach (var client in _clients) client.Dispose();
    }
}
