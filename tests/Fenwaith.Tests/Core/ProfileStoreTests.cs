using System.IO;
using System.Security.Cryptography;
using System.Text;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class ProfileStoreTests : IDisposable
{
    private const string FileName = "stringpref", Key = "a key of the test";

    private readonly string _folder = Directory.CreateTempSubdirectory("profile-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private GameHost Start() => GameHost.Start(new() { DataFolder = _folder });

    private string PathOf(string name) => Path.Combine(_folder, name);

    private static DaoManagerEncrypted Load(string key = Key)
    {
        var store = new DaoManagerEncrypted(key);
        store.LoadPreferenc();
        return store;
    }

    [Fact]
    public void Profile_file_format_is_unchanged()
    {
        using var aes = Aes.Create();
        aes.Key = Encoding.Unicode.GetBytes(Key[..16]);
        var vector = Encoding.ASCII.GetBytes(Cipher.SharedIV);
        string Line(string text) => Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(text), vector));
        string TextOf(string line) => Encoding.UTF8.GetString(aes.DecryptCbc(Convert.FromBase64String(line), vector));

        File.WriteAllText(
            PathOf(FileName), $"{Line("unsi^777")}\n{Line("pnk^Éva^2")}\n{Line("unsi^1")}\n{Line("rod^")}\n");
        using (Start())
        {
            var store = Load();
            Assert.Equal((777, "Éva^2", ""), (store.ReadInt("unsi", 0), store.ReadString("pnk", ""), store.ReadString("rod", "none")));
            store.WriteFloat("crs", 1 / 3f);
            store.WriteString("rod", "a\nb");
        }
        var lines = File.ReadAllLines(PathOf(FileName)).Select(TextOf);
        Assert.Equal(["crs^0.3333333", "pnk^Éva^2", "rod^a\nb", "unsi^777"], lines.Order(StringComparer.Ordinal));
    }

    [Fact]
    [ExpectsErrors("The old file is kept as stringpref.unreadable")]
    public void Profile_from_another_device_is_kept_beside_the_new_one()
    {
        using (Start()) Load().WriteInt("unsi", 5);
        var old = File.ReadAllBytes(PathOf(FileName));
        using (Start())
        {
            var store = Load("another device");
            Assert.Equal(4000, store.ReadInt("unsi", 4000));
            store.WriteInt("unsi", 1);
        }
        Assert.Equal(old, File.ReadAllBytes(PathOf(FileName + ".unreadable")));
        using (Start()) Assert.Equal(1, Load("another device").ReadInt("unsi", 0));
    }

    [Fact]
    public void Profile_stays_readable_after_a_driver_change_or_a_lost_device_file()
    {
        using (Start()) Load(SystemUtils.DeviceStableKey).WriteInt("unsi", 5); // writes the value like an older version
        using (Start()) Assert.Equal(5, LoadOwn().ReadInt("unsi", 0));
        File.Delete(PathOf("device"));
        using (Start())
        {
            Device.GraphicsName = "another card";
            Device.GraphicsVendor = "another driver";
            Device.Model = "another name";
            Assert.Equal(5, LoadOwn().ReadInt("unsi", 0));
        }
        Assert.False(File.Exists(PathOf(FileName + ".unreadable")));

        static DaoManagerEncrypted LoadOwn()
        {
            var store = new DaoManagerEncrypted();
            store.LoadPreferenc();
            return store;
        }
    }

    [Fact]
    [ExpectsErrors("2 entries of the profile can't be read")]
    public void Damaged_profile_lines_do_not_affect_the_others()
    {
        using (Start())
        {
            var store = Load();
            store.WriteInt("unsi", 5);
            store.WriteInt("uesa", 6);
        }
        File.AppendAllText(PathOf(FileName), "no line at all\n\nAAAA\n");
        using (Start())
        {
            var store = Load();
            Assert.Equal((5, 6), (store.ReadInt("unsi", 0), store.ReadInt("uesa", 0)));
        }
        Assert.Equal(2, File.ReadAllLines(PathOf(FileName)).Length);
        Assert.True(File.Exists(PathOf(FileName + ".unreadable")));
    }

    [Fact]
    public void Nothing_is_saved_before_the_profile_was_loaded()
    {
        using (Start()) Load().WriteInt("unsi", 5);
        using (var game = Start())
        {
            new DaoManagerEncrypted(Key).WriteInt("unsi", 0);
            game.Advance(3);
        }
        using (Start()) Assert.Equal(5, Load().ReadInt("unsi", 0));
    }

    [Fact]
    public void Changes_are_saved_within_two_seconds_and_unchanged_values_never()
    {
        using var game = Start();
        var store = Load();
        game.Advance(2.1);
        store.WriteInt("unsi", 1);
        Assert.Equal(0, OnDisk()); // the value isn't written yet, because related changes may follow
        game.Advance(0.1);
        Assert.Equal(1, OnDisk());
        store.WriteInt("unsi", 2);
        game.Advance(1);
        Assert.Equal(1, OnDisk());
        game.Advance(1.1);
        Assert.Equal(2, OnDisk());

        File.Delete(PathOf(FileName));
        store.WriteInt("unsi", 2);
        game.Advance(5);
        Files.Finish();
        Assert.False(File.Exists(PathOf(FileName)));

        int OnDisk()
        {
            Files.Finish();
            return Load().ReadInt("unsi", 0);
        }
    }

    [Fact]
    public void Only_real_changes_of_the_profile_are_counted()
    {
        using var game = Start();
        var store = Load();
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
            var before = store.ChangeCount;
            change();
            return store.ChangeCount > before;
        }));
    }

    [Theory]
    [InlineData("12x", 7, "7")]
    [InlineData("", 7, "7")]
    [InlineData("99999999999", 7, "7")]
    [InlineData(" -3 ", -3, " -3 ")]
    [ExpectsErrors("Not convert to int")]
    public void Invalid_numbers_in_the_profile_are_replaced_by_the_default(string stored, int expected, string after)
    {
        using var game = Start();
        var store = Load();
        store.WriteString("n", stored);
        Assert.Equal((expected, after), (store.ReadInt("n", 7), store.ReadString("n", "")));
    }

    [Fact]
    public void Killed_game_never_leaves_a_damaged_profile()
    {
        const int Kills = 200, Together = 8;
        var random = new Random(5);
        Assert.All(Enumerable.Range(0, Kills / Together), round =>
        {
            var victims = Enumerable.Range(0, Together)
                .Select(number => new OtherProcess(PlayOn, Path.Combine(_folder, $"{number}")))
                .ToArray();
            foreach (var victim in victims) victim.ReadLine();
            var finished = victims.Select(victim =>
            {
                System.Threading.Thread.Sleep(random.Next(12));
                return victim.Kill().Select(static line => int.Parse(line, CultureInfo.InvariantCulture)).DefaultIfEmpty().Max();
            }).ToArray();
            for (var number = 0; number < Together; number++)
            {
                victims[number].Dispose();
                using var game = GameHost.Start(new() { DataFolder = Path.Combine(_folder, $"{number}") });
                var store = Load();
                var values = Enumerable.Range(0, 300).Select(key => store.ReadInt($"key{key}", 0)).Distinct().ToArray();
                var (value, due) = (Assert.Single(values), finished[number]);
                Assert.True(value >= due, $"Round {round}: {value} is older than {due}, which should have been on the disk.");
            }
        });
    }

    /// <summary>
    /// Changes the profile until the process is killed. Prints the oldest value that may be on disk after that: the last one saved
    /// explicitly, or the one from two game seconds ago.
    /// </summary>
    private static void PlayOn(string folder)
    {
        const int StepsInTwoSeconds = 4, StepsToForce = 7;
        using var game = GameHost.Start(new() { DataFolder = folder });
        var store = Load();
        game.Advance(2.1, frame: 0.1);
        for (var number = store.ReadInt("key0", 0) + 1; ; number++)
        {
            for (var key = 0; key < 300; key++) store.WriteInt($"key{key}", number);
            game.Advance(0.5, frame: 0.1);
            var isForced = number % StepsToForce == 0;
            if (isForced) store.SavePreferencNow();
            Files.Finish(); // waits for the disk, because game time runs faster
            var safe = isForced ? number : number - StepsInTwoSeconds;
            Console.WriteLine(safe.ToString(CultureInfo.InvariantCulture)); // the Swedish minus sign is a different character
        }
    }
}
