using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Records of participants. A record is the string that identifies a player or a bot in a room. It contains strength, nickname, vehicle,
/// cannon, platoon, premium status and skill, so that these are known before the vehicle is spawned. No two records in a room are equal.
/// </summary>
public static partial class GameNetwork
{
    public const string PlayerNameDelimiter = Separator.Participant;

    /// <summary>Returned as the id if a record contains no valid vehicle or weapon.</summary>
    public const int InvalidId = 99999;

    /// <summary>Platoon number in the record of a bot host, whose own vehicle is driven by a bot too.</summary>
    public const int BotHostPlatoonId = -1;
    private const int PremiumBotsPercent = 40;

    /// <summary>Default value of <see cref="UserStats.Skill"/>.</summary>
    internal const int DefaultSkill = 15;

    /// <summary>Maximum of <see cref="UserStats.Skill"/>, for players who usually destroy all enemies in a battle.</summary>
    internal const int MaxSkill = 60;

    public static string NetPlayerName => Client.PlayerName;

    /// <summary>This client's number in its room. 0 outside rooms.</summary>
    public static int NetPlayerId => Client.Room?.LocalPlayer.Id ?? 0;
    public static int TankId => DepackTankIdFromNetPlayerName(NetPlayerName);

    public static string BuildNetPlayerName(string nickName, int tankId, int weaponId, bool isPlatinum) =>
        BuildNetPlayerName(nickName, tankId, weaponId, teamId: 0, isPlatinum);

    public static string BuildNetPlayerName(string nickName, int tankId, int weaponId, int teamId, bool isPlatinum)
    {
        var uniqueTag = string.Create(CultureInfo.InvariantCulture, $"{Dice.NextInteger(100000, 999999)}{Clock.Now % 1000:f3}");
        return BuildRecord(
            tankId, uniqueTag, UserSettings.Instance.CreateClanNick(nickName), weaponId, teamId, isPlatinum, UserStats.Instance.Skill);
    }

    public static string BuildAiPlayerName(string nickName, int tankId, int weaponId)
    {
        var uniqueTag = string.Create(CultureInfo.InvariantCulture, $"{NetPlayerId}.{Dice.NextInteger(100, 999)}");
        var isPlatinum = Dice.NextInteger(0, 100) < PremiumBotsPercent;
        return BuildRecord(tankId, uniqueTag, nickName, weaponId, teamId: 0, isPlatinum, skill: 0);
    }

    /// <summary>Builds a record. It begins with the vehicle's rating, so that sorting the texts sorts the players by strength.</summary>
    private static string BuildRecord(int tankId, string uniqueTag, string nick, int weaponId, int teamId, bool isPlatinum, int skill) =>
        Records.Join(PlayerNameDelimiter,
            string.Create(CultureInfo.InvariantCulture, $"{(int)(new TankVR(tankId).CurrentVR * 10):00000}_{uniqueTag}"), nick,
            FormatNumber(tankId), FormatNumber(weaponId), FormatNumber(teamId), isPlatinum ? "1" : "0", FormatNumber(skill));

    public static void SetNetPlayerName(string nickName, int tankId, int weaponId, bool isPlatinum) =>
        Client.PlayerName = BuildNetPlayerName(nickName, tankId, weaponId, isPlatinum);

    public static void SetNetPlayerName(string nickName, int tankId, int weaponId, int teamId, bool isPlatinum)
    {
        Client.PlayerName = BuildNetPlayerName(nickName, tankId, weaponId, teamId, isPlatinum);
        Log.Info("NET name: " + Client.PlayerName);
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

    // Strength and team are 0 if they aren't numbers, so that a forged record can't prevent the whole room from forming teams.
    public static int DepackStrenghtFromNetPlayerName(string record)
    {
        var fields = SplitFields(record);
        return fields.Length >= 3 ? ConvertUtils.StringToInt(fields[0].Split('_')[0]) : 0;
    }

    public static int DepackTeamIdFromNetPlayerName(string record) => PlayerNames.GetTeam(record);

    /// <summary>Reads the player's <see cref="UserStats.Skill"/> from a record. Records of older game versions don't contain it.</summary>
    internal static int DepackSkillFromNetPlayerName(string record)
    {
        var skillText = SplitFields(record) is [_, _, _, _, _, _, var skillField, ..] ? skillField : "";
        return int.TryParse(skillText, CultureInfo.InvariantCulture, out var skillValue)
            ? Math.Clamp(skillValue, 0, MaxSkill)
            : DefaultSkill;
    }

    /// <summary>The nickname in a record. Bad words are replaced in other players' nicknames, but not in the player's own.</summary>
    public static string DepackNickNameFromNetPlayerName(string record)
    {
        return ReadField(record, 1, ReadNick, " DepackNick: ", defaultValue: "");

        string ReadNick(string nick) =>
            UserManager.MakeNickNameValid(record == NetPlayerName ? nick : BadWords.ReplaceBadWordsWithGoodOnes(nick));
    }

    public static int DepackTankIdFromNetPlayerName(string record) => ReadField(record, 2, ParseNumber, " DepackTankId: ", InvalidId);
    public static int DepackWeaponIdFromNetPlayerName(string record) => ReadField(record, 3, ParseNumber, " DepackWeaponId: ", InvalidId);

    public static bool DepackIsPlatinumFromNetPlayerName(string record) =>
        ReadField(record, 5, static flag => ConvertUtils.StringToInt(flag) != 0, " DepackIsPlatinum: ", defaultValue: true);

    /// <summary>
    /// Whether a player still has a plain name instead of a record. Players who come from the menu have a plain name until their lobby has
    /// opened.
    /// </summary>
    internal static bool IsPlainName(string name) => !PlayerNames.IsRecord(name);

    private static T ReadField<T>(string record, int fieldIndex, Func<string, T> parse, string errorLabel, T defaultValue)
    {
        try { return parse(SplitFields(record)[fieldIndex]); }
        catch (Exception error) when (error is IndexOutOfRangeException or FormatException or OverflowException)
        {
            LogOnce.Error(error.Message + errorLabel + record); // logged only once, because records are read repeatedly
            return defaultValue;
        }
    }

    private static string[] SplitFields(string record) => Records.Split(record, PlayerNameDelimiter);
    private static int ParseNumber(string text) => int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);
    private static string FormatNumber(int number) => number.ToString(CultureInfo.InvariantCulture);
}
