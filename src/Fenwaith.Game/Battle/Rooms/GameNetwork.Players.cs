using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// A participant's record: the name under which the room knows a player or a bot. It tells strength, nick, vehicle, cannon, platoon,
/// premium account and a player's skill before any vehicle is there. Two records in one room are never equal.
/// </summary>
public static partial class GameNetwork
{
    public const string PlayerNameDelimiter = Separator.Participant;

    /// <summary>Stands for a vehicle or weapon that can't be read.</summary>
    public const int NoVehicle = 99999;

    /// <summary>Stands where a player has his platoon: a bot host's own vehicle is a bot too.</summary>
    public const int PlatoonOfHost = -1;
    private const int PremiumBotsPercent = 40;

    /// <summary>As <see cref="UserStats.Skill"/>: that of most players, and all enemies of a battle.</summary>
    internal const int UsualSkill = 15, MostSkill = 60;

    public static string NetPlayerName => Client.PlayerName;

    /// <summary>The number of this game in its room; 0 outside.</summary>
    public static int NetPlayerId => Client.Room?.Me.Actor ?? 0;
    public static int TankId => DepackTankIdFromNetPlayerName(NetPlayerName);

    public static string BuildNetPlayerName(string nickName, int tankId, int weaponId, bool isPlatinum) =>
        BuildNetPlayerName(nickName, tankId, weaponId, teamId: 0, isPlatinum);

    public static string BuildNetPlayerName(string nickName, int tankId, int weaponId, int teamId, bool isPlatinum)
    {
        var tag = string.Create(CultureInfo.InvariantCulture, $"{Dice.Whole(100000, 999999)}{Clock.Now % 1000:f3}");
        return Join(tankId, tag, UserSettings.Instance.CreateClanNick(nickName), weaponId, teamId, isPlatinum, UserStats.Instance.Skill);
    }

    public static string BuildAiPlayerName(string nickName, int tankId, int weaponId)
    {
        var tag = string.Create(CultureInfo.InvariantCulture, $"{NetPlayerId}.{Dice.Whole(100, 999)}");
        return Join(tankId, tag, nickName, weaponId, teamId: 0, isPlatinum: Dice.Whole(0, 100) < PremiumBotsPercent, skill: 0);
    }

    /// <summary>Begins with the vehicle's rating, so that sorting the texts sorts the players by strength.</summary>
    private static string Join(int tankId, string tag, string nick, int weaponId, int teamId, bool isPlatinum, int skill) =>
        Records.Join(PlayerNameDelimiter,
            string.Create(CultureInfo.InvariantCulture, $"{(int)(new TankVR(tankId).CurrentVR * 10):00000}_{tag}"), nick,
            Text(tankId), Text(weaponId), Text(teamId), isPlatinum ? "1" : "0", Text(skill));

    public static void SetNetPlayerName(string nickName, int tankId, int weaponId, bool isPlatinum) =>
        Client.PlayerName = BuildNetPlayerName(nickName, tankId, weaponId, isPlatinum);

    public static void SetNetPlayerName(string nickName, int tankId, int weaponId, int teamId, bool isPlatinum)
    {
        Client.PlayerName = BuildNetPlayerName(nickName, tankId, weaponId, teamId, isPlatinum);
        FWDebug.Log("NET name: " + Client.PlayerName);
    }

    public static void SetupLobby(string nickName, int tankId, int weaponId, bool isPlatinum)
    {
        PreviousGameCleanUp();
        SetNetPlayerName(nickName, tankId, weaponId, isPlatinum);
    }

    public static void SetupLobby(string nickName, int tankId, int weaponId, int teamId, bool isPlatinum)
    {
        PreviousGameCleanUp();
        SetNetPlayerName(nickName, tankId, weaponId, teamId, isPlatinum);
    }

    // One forged record must not keep the whole room from making sides, so strength and team are 0 when they are no numbers.
    public static int DepackStrenghtFromNetPlayerName(string record)
    {
        var fields = Fields(record);
        return fields.Length >= 3 ? ConvertUtils.StringToInt(fields[0].Split('_')[0]) : 0;
    }

    public static int DepackTeamIdFromNetPlayerName(string record) => PlayerNames.TeamOf(record);

    /// <summary>As <see cref="UserStats.Skill"/>. Games of older versions don't tell it.</summary>
    internal static int DepackSkillFromNetPlayerName(string record)
    {
        var told = Fields(record) is [_, _, _, _, _, _, var skill, ..] ? skill : "";
        return int.TryParse(told, CultureInfo.InvariantCulture, out var number) ? Math.Clamp(number, 0, MostSkill) : UsualSkill;
    }

    /// <summary>The own nick stays as it is; others' are cleaned of insults.</summary>
    public static string DepackNickNameFromNetPlayerName(string record)
    {
        return Depack(record, 1, Read, " DepackNick: ", absent: "");

        string Read(string nick) =>
            UserManager.MakeNickNameValid(record == NetPlayerName ? nick : BadWords.ReplaceBadWordsWithGoodOnes(nick));
    }

    public static int DepackTankIdFromNetPlayerName(string record) => Depack(record, 2, Number, " DepackTankId: ", NoVehicle);
    public static int DepackWeaponIdFromNetPlayerName(string record) => Depack(record, 3, Number, " DepackWeaponId: ", NoVehicle);

    public static bool DepackIsPlatinumFromNetPlayerName(string record) =>
        Depack(record, 5, static flag => ConvertUtils.StringToInt(flag) != 0, " DepackIsPlatinum: ", absent: true);

    /// <summary>Whoever has just come from the menu keeps his plain name until his lobby has opened.</summary>
    internal static bool IsFromMenu(string name) => !PlayerNames.IsRecord(name);

    internal static bool IsOwnBot(string botRecord) => PlayerNames.HostOf(botRecord) == NetPlayerId;

    /// <param name="playerId">On the starting list.</param>
    internal static bool IsBot(int playerId) =>
        GameConfig.startingList is { } list && LobbyAiPlayers.Any(bot => list.Has(bot) && list.GetPlayerId(bot) == playerId);

    /// <summary>Whether the game that brings a vehicle is in the room.</summary>
    /// <param name="playerId">On the starting list.</param>
    internal static bool IsBringerInRoom(int playerId) => Client.Room is { } room && room.Find(BringerOf(room, playerId)) != null;

    /// <summary>Whether this game acts when the one that should bring a vehicle does not.</summary>
    internal static bool IsFirstBeside(int playerId)
    {
        if (Client.Room is not { } room) return false;
        var first = room.Players.FirstOrDefault(player => player.Actor != BringerOf(room, playerId));
        return first is { IsMe: true };
    }

    /// <summary>The bots that this game drives in the battle.</summary>
    internal static IEnumerable<GCPlayer> BotsToBring(Room room, StartingList list) => list.All
        .Where(static record => record != NetPlayerName)
        .Select(list.GetPlayer)
        .Where(player => BringerOf(room, player.ID) == NetPlayerId);

    private static int BringerOf(Room room, int playerId) => room[RoomKeys.Of(playerId, RoomKeys.BroughtBy)].Int;

    private static T Depack<T>(string record, int field, Func<string, T> read, string label, T absent)
    {
        try { return read(Fields(record)[field]); }
        catch (Exception error) when (error is IndexOutOfRangeException or FormatException or OverflowException)
        {
            FWDebug.LogErrorOnce(error.Message + label + record); // each look at the list reads it again
            return absent;
        }
    }

    private static string[] Fields(string record) => Records.Split(record, PlayerNameDelimiter);
    private static int Number(string text) => int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);
    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
