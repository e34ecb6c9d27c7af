using System.IO;
using System.Text;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class FilesTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("files-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private GameHost StartGame() => GameHost.Start(new GameOptions { DataFolder = Path.Combine(_folder, "player") });

    private string PathOf(string name) => Path.Combine(_folder, "player", name);

    private static byte[] Bytes(string text) => Encoding.UTF8.GetBytes(text);

    [Fact]
    public void Latest_write_is_read_back_at_once_and_ends_up_on_disk()
    {
        using (StartGame())
        {
            for (var i = 0; i < 200; i++) Files.Write("profile", Bytes($"version {i}"));
            Assert.Equal(Bytes("version 199"), Files.Read("profile"));
            Files.Write("old", Bytes("x"));
            Files.Delete("old");
            Assert.Null(Files.Read("old"));
        }
        Assert.Equal("version 199", File.ReadAllText(PathOf("profile")));
        Assert.False(File.Exists(PathOf("old")));
        using (StartGame()) Assert.Equal(Bytes("version 199"), Files.Read("profile"));
    }

    [Fact]
    public void Killed_game_leaves_the_last_complete_version_of_a_file()
    {
        for (var round = 1; round <= 5; round++)
        {
            using var victim = new OtherProcess(WriteOn, PathOf(""));
            victim.ReadLine();
            System.Threading.Thread.Sleep(round * round * 3);
            var finished = victim.Kill() is [.., var last] ? int.Parse(last, CultureInfo.InvariantCulture) : 0;
            using var game = StartGame();
            var numbers = Encoding.UTF8.GetString(Files.Read("profile")!).Split(' ');
            Assert.Equal(20_000, numbers.Length);
            Assert.True(int.Parse(Assert.Single(numbers.Distinct()), CultureInfo.InvariantCulture) >= finished);
        }
    }

    private static void WriteOn(string folder)
    {
        using var game = GameHost.Start(new GameOptions { DataFolder = folder });
        var written = Files.Read("profile") is { } bytes ? Encoding.UTF8.GetString(bytes).Split(' ')[0] : "0";
        var first = int.Parse(written, CultureInfo.InvariantCulture);
        for (var number = first + 1; number < first + 20_000; number++)
        {
            Files.Write("profile", Bytes(string.Join(' ', Enumerable.Repeat(number, 20_000))));
            if (number % 3 != 0) continue;
            Files.Finish();
            Console.WriteLine(number);
        }
    }

    [Fact]
    [ExpectsErrors("can't be read")]
    public void Unreadable_file_is_set_aside_and_never_overwritten()
    {
        using (StartGame()) Files.Write("profile", Bytes("all that I have"));
        File.WriteAllText(PathOf("profile.unreadable"), "from the last time");
        using (StartGame())
        {
            using (LockFile("profile"))
            {
                Assert.Null(Files.Read("profile"));
                Files.Write("profile", Bytes("new"));
                System.Threading.Thread.Sleep(200); // on Windows, the file can't be moved while it is locked
            }
        }
        Assert.Equal("new", File.ReadAllText(PathOf("profile")));
        Assert.Equal("from the last time", File.ReadAllText(PathOf("profile.unreadable")));
        Assert.Equal("all that I have", File.ReadAllText(PathOf("profile.unreadable-2")));
    }

    [Fact]
    public void File_locked_briefly_by_another_program_is_still_read_and_saved()
    {
        using (StartGame()) Files.Write("profile", Bytes("all that I have"));
        LockFile("in-use", milliseconds: 100);
        using (StartGame())
        {
            LockFile("profile", milliseconds: 100);
            Assert.Equal(Bytes("all that I have"), Files.Read("profile"));
            LockFile("profile.new", milliseconds: 100);
            Files.Write("profile", Bytes("and more"));
        }
        Assert.Equal("and more", File.ReadAllText(PathOf("profile")));
    }

    private FileStream LockFile(string name) => File.Open(PathOf(name), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    private void LockFile(string name, int milliseconds)
    {
        var held = LockFile(name);
        _ = System.Threading.Tasks.Task.Delay(milliseconds).ContinueWith(_ => held.Dispose());
    }

    private void LockFileLater(string name, int after, int milliseconds) =>
        _ = System.Threading.Tasks.Task.Delay(after).ContinueWith(_ => LockFile(name, milliseconds));

    [Fact]
    [ExpectsErrors("can't be read")]
    public void Several_locked_files_share_one_waiting_time()
    {
        using var game = StartGame();
        foreach (var name in (string[])["settings", "shop", "profile"]) Files.Write(name, Bytes(name));
        Files.Finish();
        using (LockFile("settings"))
        using (LockFile("shop"))
        {
            LockFile("profile", milliseconds: 500);
            // The file becomes locked again while the game still waits for the settings.
            LockFileLater("profile", after: 5000, milliseconds: 8000);
            Assert.Null(Files.Read("settings"));
            Assert.Equal(Bytes("profile"), Files.Read("profile"));
            var begun = Environment.TickCount64;
            Assert.Null(Files.Read("shop"));
            Assert.InRange(Environment.TickCount64 - begun, 0, 8000); // a separate wait for this file would take ten seconds
        }
    }

    [Fact]
    [ExpectsErrors("can't be written")]
    public void Folder_that_cannot_be_locked_is_used_anyway()
    {
        using (StartGame()) Files.Write("profile", Bytes("mine"));
        File.Delete(PathOf("in-use"));
        Directory.CreateDirectory(PathOf("in-use")); // prevents the game from creating its lock file
        using (StartGame()) Assert.Equal(Bytes("mine"), Files.Read("profile"));
    }

    [Fact]
    [ExpectsErrors("was not saved")]
    public void Failed_write_keeps_the_previous_version_and_is_retried()
    {
        using var game = StartGame();
        Files.Write("profile", Bytes("good"));
        Files.Finish();
        // Writing to this device always fails, as on a full disk.
        if (OperatingSystem.IsLinux()) File.CreateSymbolicLink(PathOf("profile.new"), "/dev/full");
        else Directory.CreateDirectory(PathOf("profile.new"));
        Files.Write("profile", Bytes("better"));
        Files.Finish();
        Assert.Equal("good", File.ReadAllText(PathOf("profile")));
        Assert.Equal(Bytes("better"), Files.Read("profile"));
        if (OperatingSystem.IsLinux()) File.Delete(PathOf("profile.new"));
        else Directory.Delete(PathOf("profile.new"));
        Files.Finish();
        Assert.Equal("better", File.ReadAllText(PathOf("profile")));
    }

    [Theory]
    [InlineData("../profile")]
    [InlineData("/etc/profile")]
    [InlineData("a/b")]
    [InlineData("")]
    [InlineData(".hidden")]
    [ExpectsErrors("isn't a valid file name")]
    public void File_names_cannot_leave_the_folder(string name)
    {
        using var game = StartGame();
        Files.Write(name, Bytes("x"));
        Files.Finish();
        Assert.Null(Files.Read(name));
        Assert.Empty(Directory.GetFiles(_folder));
    }

    [Fact]
    public void Running_games_never_share_a_folder()
    {
        using var first = new Client(seed: 1, PathOf(""));
        using var second = new Client(seed: 2, PathOf(""));
        first.Do(SaveProfile, "first");
        second.Do(SaveProfile, "second");
        Assert.Equal(("first", "second"), (first.Ask(LoadProfile), second.Ask(LoadProfile)));
    }

    private static void SaveProfile(string text)
    {
        Files.Write("profile", Bytes(text));
        Files.Finish();
    }

    private static string LoadProfile() => Encoding.UTF8.GetString(Files.Read("profile")!);

    [Fact]
    public void Preferences_and_secrets_are_restored_exactly()
    {
        using (var game = StartGame())
        {
            Preferences.Set("level", -5);
            Preferences.Set("volume", 0.1f);
            Preferences.Set("name\t1", "a\tb\nc\\t Дозор");
            Secrets.Set("psw", "пароль 1");
            game.Advance(0.1);
        }
        var texts = Directory.GetFiles(PathOf("")).Select(File.ReadAllText);
        Assert.DoesNotContain(texts, static text => text.Contains("пароль", StringComparison.Ordinal));
        using (var game = StartGame())
        {
            Assert.Equal((-5, 0.1f), (Preferences.GetInteger("level"), Preferences.GetFloat("volume")));
            Assert.Equal("a\tb\nc\\t Дозор", Preferences.GetText("name\t1"));
            Assert.Equal("пароль 1", Secrets.GetText("psw"));
            Assert.Equal(7, Preferences.GetInteger("absent", 7));
            // A value of another type counts as missing.
            Assert.Equal((0, "none"), (Preferences.GetInteger("volume"), Preferences.GetText("level", "none")));
            Preferences.DeleteAll();
            Assert.Equal(("", false), (Secrets.GetText("psw"), Preferences.Has("level")));
        }
    }

    [Fact]
    [ExpectsErrors("set aside as preferences.damaged")]
    public void Damaged_preferences_file_is_set_aside_and_readable_values_are_kept()
    {
        using (StartGame()) Preferences.Set("coins", 4000);
        File.AppendAllText(PathOf("preferences"), "whole\tgold\tmany\n\0\0\0");
        using (StartGame()) Assert.Equal((4000, 0), (Preferences.GetInteger("coins"), Preferences.GetInteger("gold")));
        Assert.Contains("many", File.ReadAllText(PathOf("preferences.damaged")));
    }
}
