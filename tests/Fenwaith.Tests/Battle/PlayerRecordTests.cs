using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class PlayerRecordTests
{
    [Theory, ClassData(typeof(SystemLanguages))]
    public void Player_record_contains_strength_nick_vehicle_and_team_id(string language)
    {
        using var game = SystemLanguages.StartGame(language);
        UserSettings.Instance.ShortcutClan = "ABC";
        var record = GameNetwork.BuildNetPlayerName("Bo", 10103, 1010301, teamId: 2, isPlatinum: true);
        Assert.StartsWith("00113_", record);
        Assert.EndsWith(".%$%.Bo[ABC].%$%.10103.%$%.1010301.%$%.2.%$%.1.%$%.10", record);
        Assert.Equal((113, "Bo[ABC]", 10103, 1010301, 2, true), ParseRecord(record));
        Assert.NotEqual(record, GameNetwork.BuildNetPlayerName("Bo", 10103, 1010301, teamId: 2, isPlatinum: true));
    }

    /// <summary>Bots are easier to destroy than players, so the same player destroys more enemies in battles against bots.</summary>
    [Theory]
    [InlineData("32,0,0,0,0")]
    [InlineData("50,0,0,0,20")]
    [InlineData("32,0,0,0")] // a record from an older version of the game, which didn't count battles against bots
    public void Skill_rating_does_not_depend_on_how_many_battles_were_against_bots(string totalsRecord)
    {
        using var game = TestGame.StartGame();
        UserSettings.Instance.UserStat = $"01.12.2026,18:40,02.12.2026,09:05,20,0,{totalsRecord}";
        Assert.EndsWith(".%$%.15", GameNetwork.BuildNetPlayerName("Bo", 10103, 1010301, isPlatinum: true));
        Assert.Contains(UserSettings.Instance.UserStat, UserStats.Instance.ToDaoString(), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("", 0, "", 99999, 99999, 0, true)]
    [InlineData("00031_1.%$%.Bo.%$%.x.%$%.1", 31, "Bo", 99999, 1, 0, true)]
    [InlineData("00031_1.%$%.Bo.%$%.1.%$%.2.%$%.7", 31, "Bo", 1, 2, 7, true)]
    [InlineData("00031_1.%$%.Bo.%$%.1.%$%.2.%$%.7.%$%.", 31, "Bo", 1, 2, 7, false)]
    [InlineData("x_1.%$%.Bo.%$%.1.%$%.2.%$%.99999999999.%$%.0", 0, "Bo", 1, 2, 0, false)]
    [ExpectsErrors("Depack", "StringToInt")]
    public void Invalid_fields_of_a_player_record_are_replaced_by_defaults(
        string record, int strength, string nick, int tankId, int weaponId, int teamId, bool isPlatinum)
    {
        using var game = TestGame.StartGame();
        Assert.Equal((strength, nick, tankId, weaponId, teamId, isPlatinum), ParseRecord(record));
    }

    private static (int, string, int, int, int, bool) ParseRecord(string text)
    {
        var record = ParticipantRecord.Parse(text);
        return (record.Strength, record.GetDisplayNick(isOwn: false), record.VehicleId, record.CannonId, record.PlatoonId, record.IsPremium);
    }

    [Theory]
    [InlineData(10101, 1010101, 9)]
    [InlineData(10101, 1010201, 0)]
    [InlineData(10104, 1010401, 1)]
    [InlineData(10107, 1010701, 2)]
    [InlineData(99999, 9999901, 202)]
    public void Matchmaking_level_depends_on_vehicle_and_weapon(int tankId, int weaponId, int matchmakingLevel)
    {
        using var game = TestGame.StartGame();
        new TankUpgrades(tankId).WeaponPrimaryID = weaponId;
        Assert.Equal(matchmakingLevel, Matchmaking.GetLevel(tankId));
    }

    [Fact]
    [ExpectsErrors("Not on the starting list: x")]
    public void Teams_follow_from_the_order_of_the_starting_list()
    {
        using var game = TestGame.StartGame();
        var startingList = StartingList.DeSerialize("b\n", "a\nb\nc\nd\ne");
        Assert.Equal((2, 0), (startingList.GetPlayerId(), startingList.GetPlayerId("x")));
        Assert.Equal((false, 1), (startingList.IsPlayerInTeamA(), startingList.GetPlayerOrderInTeam()));
        Assert.Equal("ace bd", $"{string.Concat(startingList.GetTeamAPlayers())} {string.Concat(startingList.GetTeamBPlayers())}");
        Assert.Equal([1, 1, 2, 2, 3], Enumerable.Range(1, 5).Select(startingList.GetPlayerOrderInTeam));
        Assert.Equal("a\nb\nc\nd\ne", startingList.Serialize());

        TeamPlay.War = new() { ClanTag = "", RoomName = "", Team = 1 };
        string[] records = [.. new[] { 2, 1, 2, 1 }.Select(static (team, index) => $"0_{index}.%$%.n.%$%.1.%$%.1.%$%.{team}.%$%.0")];
        var warList = new StartingList(records[2], records);
        Assert.Equal((false, 2, 2), (warList.IsPlayerInTeamA(), warList.GetPlayerOrderInTeam(), warList.GetPlayerOrderInTeam(4)));
    }

    /// <summary>
    /// Player names come from other players' games. A line feed or field separator in a name must not corrupt the rest of the starting
    /// list.
    /// </summary>
    [Theory]
    [InlineData("Bo\n")]
    [InlineData("\nB\n\no")]
    [InlineData("B*%&%*o*#%#*")]
    [InlineData("B.%$%.7.%$%.o")]
    [InlineData("")]
    public void Player_names_cannot_corrupt_the_starting_list(string nick)
    {
        using var game = TestGame.StartGame();
        string[] nicks = ["Ann", nick, "Cid"];
        string[] records = [.. nicks.Select(static (name, index) => $"0_{index}.%$%.{name}.%$%.1.%$%.1.%$%.0.%$%.0")];
        var startingList = new StartingList(records[0], records).Serialize();
        Assert.Equal([1, 2, 3], records.Select(record => StartingList.DeSerialize(record, startingList).GetPlayerId()));
    }

    [Theory]
    [InlineData("regionUS:1&regionEU:1", "us,eu")]
    [InlineData("regionUS:2&b&a:x", "eu")]
    [InlineData("", "eu")]
    [ExpectsErrors("Incorrect GameProperties", "StringToInt")]
    public void Server_regions_come_from_the_properties_that_the_server_sends(string properties, string regions)
    {
        using var game = TestGame.StartGame();
        GamePropertiesManager.RestoreFromString(properties);
        Assert.Equal(regions, string.Join(',', GamePropertiesManager.Current.Regions));
    }

    [Fact]
    public void Default_region_is_used_without_an_error_before_the_server_sends_its_list()
    {
        using var game = TestGame.StartGame();
        GamePropertiesManager.RestorePrevious();
        Assert.Equal(["eu"], GamePropertiesManager.Current.Regions);
    }
}
