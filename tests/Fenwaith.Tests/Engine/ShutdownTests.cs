using System.Diagnostics;
using System.IO;
using System.Runtime.InteropServices;

namespace Fenwaith.Tests;

public sealed partial class ShutdownTests
{
    private const string Pay = "pay";

    // Signals are sent by number, because some programs don't recognise their names on a Turkish system.
    private const int SigHup = 1;
    private const int Interrupt = 2;
    private const int QuitSignal = 3;
    private const int Terminate = 15;

    [Theory]
    [InlineData(Terminate)]
    [InlineData(Interrupt)]
    [InlineData(QuitSignal)]
    [InlineData(SigHup)] // sent when the terminal is closed
    public void Progress_is_saved_when_the_system_terminates_the_game(int signal)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows has no such signals.");
        var folder = Directory.CreateTempSubdirectory("ending-").FullName;
        using (var program = new OtherProcess(RunGame, folder))
        {
            using var kill = Process.Start("kill", [$"-{signal}", program.ReadLine()!]);
            Assert.Null(program.ReadLine()); // no more output: the process has ended
        }
        using (TestGame.Start(new() { DataFolder = folder })) Assert.Equal(1, Preferences.GetInteger(Pay));
        Directory.Delete(folder, recursive: true);
    }

    private static void RunGame(string folder)
    {
        RestoreSignalHandlers();
        using var game = GameHost.Start(new() { DataFolder = folder });
        App.Quitting += static () => Preferences.Set(Pay, 1);
        Scenes.Root.Add(new Node("Player") { new ProcessIdPrinter() });
        game.Run();
    }

    /// <summary>
    /// Restores the default signal handlers. A process that a script starts in the background ignores some signals, and its child processes
    /// inherit that.
    /// </summary>
    private static void RestoreSignalHandlers()
    {
        foreach (var signal in new[] { SigHup, Interrupt, QuitSignal }) _ = SetHandler(signal, handler: 0);
    }

    [LibraryImport("libc", EntryPoint = "signal")]
    private static partial nint SetHandler(int signal, nint handler);

    private sealed class ProcessIdPrinter : Component
    {
        public override void Started() => Console.WriteLine(Environment.ProcessId);
    }
}
