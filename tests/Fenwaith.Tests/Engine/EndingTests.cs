using System.Diagnostics;
using System.IO;

namespace Fenwaith.Tests;

public sealed class EndingTests
{
    private const string Pay = "pay";

    [Theory]
    [InlineData("TERM")]
    [InlineData("INT")]
    [InlineData("QUIT")]
    [InlineData("HUP")] // its terminal was closed
    public void However_the_system_ends_the_game_the_last_second_is_saved(string signal)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "It has no such signals.");
        var folder = Directory.CreateTempSubdirectory("ending-").FullName;
        using (var program = new OtherProcess(Play, folder))
        {
            using var kill = Process.Start("kill", [$"-{signal}", program.ReadLine()!]);
            Assert.Null(program.ReadLine()); // it has ended
        }
        using (TestGame.Start(new() { DataFolder = folder })) Assert.Equal(1, Preferences.Whole(Pay));
        Directory.Delete(folder, recursive: true);
    }

    private static void Play(string folder)
    {
        using var game = GameHost.Start(new() { DataFolder = folder });
        App.Quitting += static () => Preferences.Set(Pay, 1);
        Scenes.Root.Add(new Node("Player") { new Teller() });
        game.Run();
    }

    private sealed class Teller : Component
    {
        public override void Started() => Console.WriteLine(Environment.ProcessId);
    }
}
