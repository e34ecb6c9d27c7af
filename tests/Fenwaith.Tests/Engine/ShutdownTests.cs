using System.Diagnostics;
using System.IO;
using System.Runtime.InteropServices;

namespace Fenwaith.Tests;

public sealed partial class ShutdownTests
{
    private const string PreferenceKey = "pay";

    // Signals are sent by number, because some programs don't recognise their names on a Turkish system.
    private const int HangUpSignal = 1;
    private const int InterruptSignal = 2;
    private const int QuitSignal = 3;
    private const int TerminateSignal = 15;

    [Theory]
    [InlineData(TerminateSignal)]
    [InlineData(InterruptSignal)]
    [InlineData(QuitSignal)]
    [InlineData(HangUpSignal)] // sent when the terminal is closed
    public void Progress_is_saved_when_the_system_terminates_the_game(int signal)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows has no such signals.");
        var dataFolder = Directory.CreateTempSubdirectory("ending-").FullName;
        using (var gameProcess = new ChildProcess(RunGame, dataFolder))
        {
            using var killProcess = Process.Start("kill", [$"-{signal}", gameProcess.ReadLine()!]);
            Assert.Null(gameProcess.ReadLine()); // no more output: the process has ended
        }
        using (TestGame.StartGame(new() { DataFolder = dataFolder })) Assert.Equal(1, Preferences.GetInteger(PreferenceKey));
        Directory.Delete(dataFolder, recursive: true);
    }

    private static void RunGame(string dataFolder)
    {
        RestoreSignalHandlers();
        using var game = GameHost.Start(new() { DataFolder = dataFolder });
        App.Quitting += static () => Preferences.Set(PreferenceKey, 1);
        Scenes.Root.Add(new Node("Player") { new ProcessIdPrinter() });
        game.Run();
    }

    /// <summary>
    /// Restores the default signal handlers. When a script starts a process in the background, that process ignores some signals, and so do
    /// its child processes.
    /// </summary>
    private static void RestoreSignalHandlers()
    {
        foreach (var signal in new[] { HangUpSignal, InterruptSignal, QuitSignal }) _ = SetSignalHandler(signal, handler: 0);
    }

    [LibraryImport("libc", EntryPoint = "signal")]
    private static partial nint SetSignalHandler(int signal, nint handler);

    private sealed class ProcessIdPrinter : Component
    {
        public override void OnStarted() => Console.WriteLine(Environment.ProcessId);
    }
}
