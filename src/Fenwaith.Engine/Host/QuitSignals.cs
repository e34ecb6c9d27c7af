namespace Fenwaith.Engine;

/// <summary>Quits the game properly, with all data saved, when the system asks the process to end.</summary>
internal sealed class QuitSignals : IDisposable
{
    private readonly PosixSignalRegistration[] _handlers =
    [
        PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit),
        PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit),
        PosixSignalRegistration.Create(PosixSignal.SIGQUIT, Quit),
        PosixSignalRegistration.Create(PosixSignal.SIGHUP, Quit), // sent when the terminal is closed
    ];

    private static void Quit(PosixSignalContext context)
    {
        context.Cancel = true;
        App.Quit();
        // When a console is closed, Windows ends the program as soon as this handler returns. So it never returns, and
        // the game saves its data and quits within a few frames.
        if (OperatingSystem.IsWindows() && context.Signal is PosixSignal.SIGHUP or PosixSignal.SIGTERM)
            System.Threading.Thread.Sleep(System.Threading.Timeout.Infinite);
    }

    public void Dispose()
    {
        foreach (var handler in _handlers) handler.Dispose();
    }
}
