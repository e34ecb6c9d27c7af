using System.IO;
using System.Text;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class FilesTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("files-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private GameHost StartGame() => GameHost.Start(new GameOptions { DataFolder = Path.Combine(_folder, "player") });

    private string GetPath(string name) => Path.Combine(_folder, "player", name);

    private static byte[] ToBytes(string text) => Encoding.UTF8.GetBytes(text);

    [Fact]
    public void Latest_write_is_read_back_at_once_and_ends_up_on_disk()
    {
        using (StartGame())
        {
            for (var i = 0; i < 200; i++) Files.Write("profile", ToBytes($"version {i}"));
            Assert.Equal(ToBytes("version 199"), Files.Read("profile"));
            Files.Write("old", ToBytes("x"));
            Files.Delete("old");
            Assert.Null(Files.Read("old"));
        }
        Assert.Equal("version 199", File.ReadAllText(GetPath("profile")));
        Assert.False(File.Exists(GetPath("old")));
        using (StartGame()) Assert.Equal(ToBytes("version 199"), Files.Read("profile"));
    }

    [Fact]
    public void Killed_game_leaves_the_last_complete_version_of_a_file()
    {
        for (var attempt = 1; attempt <= 5; attempt++)
        {
            using var gameProcess = new ChildProcess(WriteContinuously, GetPath(""));
            gameProcess.ReadLine();
            System.Threading.Thread.Sleep(attempt * attempt * 3);
            var savedNumber = gameProcess.Kill() is [.., var lastLine] ? int.Parse(lastLine, CultureInfo.InvariantCulture) : 0;
            using var game = StartGame();
            var numbers = Encoding.UTF8.GetString(Files.Read("profile")!).Split(' ');
            Assert.Equal(20_000, numbers.Length);
            Assert.True(int.Parse(Assert.Single(numbers.Distinct()), CultureInfo.InvariantCulture) >= savedNumber);
        }
    }

    private static void WriteContinuously(string folder)
    {
        using var game = GameHost.Start(new GameOptions { DataFolder = folder });
        var previousText = Files.Read("profile") is { } bytes ? Encoding.UTF8.GetString(bytes).Split(' ')[0] : "0";
        var firstNumber = int.Parse(previousText, CultureInfo.InvariantCulture);
        for (var number = firstNumber + 1; number < firstNumber + 20_000; number++)
        {
            Files.Write("profile", ToBytes(string.Join(' ', Enumerable.Repeat(number, 20_000))));
            if (number % 3 != 0) continue;
            Files.Finish();
            Console.WriteLine(number);
        }
    }

    [Fact]
    [ExpectsErrors("can't be read")]
    public void Unreadable_file_is_set_aside_and_never_overwritten()
    {
        using (StartGame()) Files.Write("profile", ToBytes("all that I have"));
        File.WriteAllText(GetPath("profile.unreadable"), "from the last time");
        using (StartGame())
        {
            using (LockFile("profile"))
            {
                Assert.Null(Files.Read("profile"));
                Files.Write("profile", ToBytes("new"));
                System.Threading.Thread.Sleep(200); // keeps the file locked for a while, because Windows can't move a locked file
            }
        }
        Assert.Equal("new", File.ReadAllText(GetPath("profile")));
        Assert.Equal("from the last time", File.ReadAllText(GetPath("profile.unreadable")));
        Assert.Equal("all that I have", File.ReadAllText(GetPath("profile.unreadable-2")));
    }

    [Fact]
    public void File_locked_briefly_by_another_program_is_still_read_and_saved()
    {
        using (StartGame()) Files.Write("profile", ToBytes("all that I have"));
        LockFile("in-use", lockMilliseconds: 100);
        using (StartGame())
        {
            LockFile("profile", lockMilliseconds: 100);
            Assert.Equal(ToBytes("all that I have"), Files.Read("profile"));
            LockFile("profile.new", lockMilliseconds: 100);
            Files.Write("profile", ToBytes("and more"));
        }
        Assert.Equal("and more", File.ReadAllText(GetPath("profile")));
    }

    private FileStream LockFile(string name) => File.Open(GetPath(name), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    private void LockFile(string name, int lockMilliseconds)
    {
        var lockedFile = LockFile(name);
        _ = System.Threading.Tasks.Task.Delay(lockMilliseconds).ContinueWith(_ => lockedFile.Dispose());
    }

    private void LockFileLater(string name, int delayMilliseconds, int lockMilliseconds) =>
        _ = System.Threading.Tasks.Task.Delay(delayMilliseconds).ContinueWith(_ => LockFile(name, lockMilliseconds));

    [Fact]
    [ExpectsErrors("can't be read")]
    public void Several_locked_files_share_one_waiting_time()
    {
        using var game = StartGame();
        foreach (var name in (string[])["settings", "shop", "profile"]) Files.Write(name, ToBytes(name));
        Files.Finish();
        using (LockFile("settings"))
        using (LockFile("shop"))
        {
            LockFile("profile", lockMilliseconds: 500);
            // The profile is locked again while the game still waits for the settings.
            LockFileLater("profile", delayMilliseconds: 5000, lockMilliseconds: 8000);
            Assert.Null(Files.Read("settings"));
            Assert.Equal(ToBytes("profile"), Files.Read("profile"));
            var startMilliseconds = Environment.TickCount64;
            Assert.Null(Files.Read("shop"));
            Assert.InRange(Environment.TickCount64 - startMilliseconds, 0, 8000); // the game doesn't wait another ten seconds for this file
        }
    }

    [Fact]
    [ExpectsErrors("can't be written")]
    public void Folder_that_cannot_be_locked_is_used_anyway()
    {
        using (StartGame()) Files.Write("profile", ToBytes("mine"));
        File.Delete(GetPath("in-use"));
        Directory.CreateDirectory(GetPath("in-use")); // prevents the game from creating its lock file
        using (StartGame()) Assert.Equal(ToBytes("mine"), Files.Read("profile"));
    }

    [Fact]
    [ExpectsErrors("was not saved")]
    public void Failed_write_keeps_the_previous_version_and_is_retried()
    {
        using var game = StartGame();
        Files.Write("profile", ToBytes("good"));
        Files.Finish();
        // Writing to this device always fails, as on a full disk.
        if (OperatingSystem.IsLinux()) File.CreateSymbolicLink(GetPath("profile.new"), "/dev/full");
        else Directory.CreateDirectory(GetPath("profile.new"));
        Files.Write("profile", ToBytes("better"));
        Files.Finish();
        Assert.Equal("good", File.ReadAllText(GetPath("profile")));
        Assert.Equal(ToBytes("better"), Files.Read("profile"));
        if (OperatingSystem.IsLinux()) File.Delete(GetPath("profile.new"));
        else Directory.Delete(GetPath("profile.new"));
        Files.Finish();
        Assert.Equal("better", File.ReadAllText(GetPath("profile")));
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
        Files.Write(name, ToBytes("x"));
        Files.Finish();
        Assert.Null(Files.Read(name));
        Assert.Empty(Directory.GetFiles(_folder));
    }

    [Fact]
    public void Running_games_never_share_a_folder()
    {
        using var firstGame = new Client(seed: 1, GetPath(""));
        using var secondGame = new Client(seed: 2, GetPath(""));
        firstGame.Invoke(SaveProfile, "first");
        secondGame.Invoke(SaveProfile, "second");
        Assert.Equal(("first", "second"), (firstGame.Evaluate(LoadProfile), secondGame.Evaluate(LoadProfile)));
    }

    private static void SaveProfile(string text)
    {
        Files.Write("profile", ToBytes(text));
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
        var texts = Directory.GetFiles(GetPath("")).Select(File.ReadAllText);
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
            Assert.Equal(("", false), (Secrets.GetText("psw"), Preferences.HasKey("level")));
        }
    }

    [Fact]
    [ExpectsErrors("set aside as preferences.damaged")]
    public void Damaged_preferences_file_is_set_aside_and_readable_values_are_kept()
    {
        using (StartGame()) Preferences.Set("coins", 4000);
        File.AppendAllText(GetPath("preferences"), "whole\tgold\tmany\n\0\0\0");
        using (StartGame()) Assert.Equal((4000, 0), (Preferences.GetInteger("coins"), Preferences.GetInteger("gold")));
        Assert.Contains("many", File.ReadAllText(GetPath("preferences.damaged")));
    }
}
