using System.IO;
using System.Security.Cryptography;
using System.Text;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class ProfileStoreTests : IDisposable
{
    private const string FileName = "stringpref", DeviceKey = "a key of the test";

    private readonly string _folder = Directory.CreateTempSubdirectory("profile-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private GameHost StartGame() => GameHost.Start(new() { DataFolder = _folder });

    private string GetPath(string name) => Path.Combine(_folder, name);

    private static ProfileStore LoadProfile(string key = DeviceKey)
    {
        var store = new ProfileStore(key);
        store.LoadPreferenc();
        return store;
    }

    [Fact]
    public void Profile_file_format_is_unchanged()
    {
        using var aes = Aes.Create();
        aes.Key = Encoding.Unicode.GetBytes(DeviceKey[..16]);
        var initialisationVector = Encoding.ASCII.GetBytes(Cipher.SharedIV);
        string EncryptLine(string text) => Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(text), initialisationVector));
        string DecryptLine(string line) => Encoding.UTF8.GetString(aes.DecryptCbc(Convert.FromBase64String(line), initialisationVector));

        File.WriteAllText(
            GetPath(FileName), $"{EncryptLine("unsi^777")}\n{EncryptLine("pnk^Éva^2")}\n{EncryptLine("unsi^1")}\n{EncryptLine("rod^")}\n");
        using (StartGame())
        {
            var store = LoadProfile();
            Assert.Equal((777, "Éva^2", ""), (store.ReadInt("unsi", 0), store.ReadString("pnk", ""), store.ReadString("rod", "none")));
            store.WriteFloat("crs", 1 / 3f);
            store.WriteString("rod", "a\nb");
        }
        var lines = File.ReadAllLines(GetPath(FileName)).Select(DecryptLine);
        Assert.Equal(["crs^0.3333333", "pnk^Éva^2", "rod^a\nb", "unsi^777"], lines.Order(StringComparer.Ordinal));
    }

    [Fact]
    [ExpectsErrors("The old file is kept as stringpref.unreadable")]
    public void Profile_from_another_device_is_kept_beside_the_new_one()
    {
        using (StartGame()) LoadProfile().WriteInt("unsi", 5);
        var oldFile = File.ReadAllBytes(GetPath(FileName));
        using (StartGame())
        {
            var store = LoadProfile("another device");
            Assert.Equal(4000, store.ReadInt("unsi", 4000));
            store.WriteInt("unsi", 1);
        }
        Assert.Equal(oldFile, File.ReadAllBytes(GetPath(FileName + ".unreadable")));
        using (StartGame()) Assert.Equal(1, LoadProfile("another device").ReadInt("unsi", 0));
    }

    [Fact]
    public void Profile_stays_readable_after_a_driver_change_or_a_lost_device_file()
    {
        // Older versions encrypted the profile with this key.
        using (StartGame()) LoadProfile(SystemUtils.DeviceStableKey).WriteInt("unsi", 5);
        using (StartGame()) Assert.Equal(5, LoadWithDefaultKey().ReadInt("unsi", 0));
        File.Delete(GetPath("device"));
        using (StartGame())
        {
            Device.Identity = new("another card", "another driver", "another name", "another system");
            Assert.Equal(5, LoadWithDefaultKey().ReadInt("unsi", 0));
        }
        Assert.False(File.Exists(GetPath(FileName + ".unreadable")));

        static ProfileStore LoadWithDefaultKey()
        {
            var store = new ProfileStore();
            store.LoadPreferenc();
            return store;
        }
    }

    [Fact]
    [ExpectsErrors("2 entries of the profile can't be read")]
    public void Damaged_profile_lines_do_not_affect_the_others()
    {
        using (StartGame())
        {
            var store = LoadProfile();
            store.WriteInt("unsi", 5);
            store.WriteInt("uesa", 6);
        }
        File.AppendAllText(GetPath(FileName), "no line at all\n\nAAAA\n");
        using (StartGame())
        {
            var store = LoadProfile();
            Assert.Equal((5, 6), (store.ReadInt("unsi", 0), store.ReadInt("uesa", 0)));
        }
        Assert.Equal(2, File.ReadAllLines(GetPath(FileName)).Length);
        Assert.True(File.Exists(GetPath(FileName + ".unreadable")));
    }

    [Fact]
    public void Nothing_is_saved_before_the_profile_was_loaded()
    {
        using (StartGame()) LoadProfile().WriteInt("unsi", 5);
        using (var game = StartGame())
        {
            new ProfileStore(DeviceKey).WriteInt("unsi", 0);
            game.Advance(3);
        }
        using (StartGame()) Assert.Equal(5, LoadProfile().ReadInt("unsi", 0));
    }

    [Fact]
    public void Changes_are_saved_within_two_seconds_and_unchanged_values_never()
    {
        using var game = StartGame();
        var store = LoadProfile();
        game.Advance(2.1);
        store.WriteInt("unsi", 1);
        Assert.Equal(0, ReadSavedValue()); // the value isn't written yet, because related changes may follow
        game.Advance(0.1);
        Assert.Equal(1, ReadSavedValue());
        store.WriteInt("unsi", 2);
        game.Advance(1);
        Assert.Equal(1, ReadSavedValue());
        game.Advance(1.1);
        Assert.Equal(2, ReadSavedValue());

        File.Delete(GetPath(FileName));
        store.WriteInt("unsi", 2);
        game.Advance(5);
        Files.Finish();
        Assert.False(File.Exists(GetPath(FileName)));

        int ReadSavedValue()
        {
            Files.Finish();
            return LoadProfile().ReadInt("unsi", 0);
        }
    }

    [Fact]
    public void Only_actual_changes_to_the_profile_are_counted()
    {
        using var game = StartGame();
        var store = LoadProfile();
        Assert.Equal([true, false, true, true, false, true], new Action[]
        {
            () => store.WriteInt("unsi", 1),
            () => store.WriteInt("unsi", 1),
            () => store.WriteInt("unsi", 2),
            () => store.DeleteKey("unsi"),
            () => store.DeleteKey("unsi"),
            store.DeleteAll,
        }.Select(change =>
        {
            var previousCount = store.ChangeCount;
            change();
            return store.ChangeCount > previousCount;
        }));
    }

    [Theory]
    [InlineData("12x", 7, "7")]
    [InlineData("", 7, "7")]
    [InlineData("99999999999", 7, "7")]
    [InlineData(" -3 ", -3, " -3 ")]
    [ExpectsErrors("Not convert to int")]
    public void Invalid_numbers_in_the_profile_are_replaced_by_the_default(string storedText, int expected, string remainingText)
    {
        using var game = StartGame();
        var store = LoadProfile();
        store.WriteString("n", storedText);
        Assert.Equal((expected, remainingText), (store.ReadInt("n", 7), store.ReadString("n", "")));
    }

    [Fact]
    public void Killed_game_never_leaves_a_damaged_profile()
    {
        const int KillCount = 200, ProcessCount = 8;
        var random = new Random(5);
        Assert.All(Enumerable.Range(0, KillCount / ProcessCount), round =>
        {
            var processes = Enumerable.Range(0, ProcessCount)
                .Select(index => new ChildProcess(ChangeProfileUntilKilled, Path.Combine(_folder, $"{index}")))
                .ToArray();
            foreach (var process in processes) process.ReadLine();
            var latestSavedValues = processes.Select(process =>
            {
                System.Threading.Thread.Sleep(random.Next(12));
                return process.Kill().Select(static line => int.Parse(line, CultureInfo.InvariantCulture)).DefaultIfEmpty().Max();
            }).ToArray();
            for (var index = 0; index < ProcessCount; index++)
            {
                processes[index].Dispose();
                using var game = GameHost.Start(new() { DataFolder = Path.Combine(_folder, $"{index}") });
                var store = LoadProfile();
                var values = Enumerable.Range(0, 300).Select(key => store.ReadInt($"key{key}", 0)).Distinct().ToArray();
                var (value, minValue) = (Assert.Single(values), latestSavedValues[index]);
                Assert.True(value >= minValue, $"Round {round}: {value} is older than {minValue}, which should have been on the disk.");
            }
        });
    }

    /// <summary>
    /// Keeps changing the profile until the process is killed. After each change, prints a value. From then on, the file must never contain
    /// an older one.
    /// </summary>
    private static void ChangeProfileUntilKilled(string folder)
    {
        const int StepsInTwoSeconds = 4, StepsPerExplicitSave = 7;
        using var game = GameHost.Start(new() { DataFolder = folder });
        var store = LoadProfile();
        game.Advance(2.1, frameSeconds: 0.1);
        for (var value = store.ReadInt("key0", 0) + 1; ; value++)
        {
            for (var key = 0; key < 300; key++) store.WriteInt($"key{key}", value);
            game.Advance(0.5, frameSeconds: 0.1);
            var isSavedExplicitly = value % StepsPerExplicitSave == 0;
            if (isSavedExplicitly) store.SavePreferencNow();
            Files.Finish(); // waits until the file is written, because game time runs faster than the disk
            var oldestValue = isSavedExplicitly ? value : value - StepsInTwoSeconds;
            Console.WriteLine(oldestValue.ToString(CultureInfo.InvariantCulture)); // the Swedish number format uses a different minus sign
        }
    }
}
