using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The text that identifies a player or a bot in a room. It contains strength, nickname, vehicle, cannon, platoon, premium status and
/// skill, so that these are known before the vehicle is spawned. No two records in a room are equal.
/// </summary>
public sealed class ParticipantRecord(string text)
{
    /// <summary>Returned as the id if a record contains no valid vehicle or cannon.</summary>
    public const int InvalidId = 99999;

    /// <summary>Platoon number in the record of a bot host, whose own vehicle is driven by a bot too.</summary>
    public const int BotHostPlatoonId = -1;

    /// <summary>Default value of <see cref="UserStats.Skill"/>.</summary>
    internal const int DefaultSkill = 15;

    /// <summary>Maximum of <see cref="UserStats.Skill"/>, for players who usually destroy all enemies in a battle.</summary>
    internal const int MaxSkill = 60;

    private const int NickField = 1, VehicleField = 2, CannonField = 3, PremiumField = 5, SkillField = 6;
    private const int PremiumBotsPercent = 40;

    private readonly string[] _fields = Records.Split(text, Separator.Participant);

    /// <summary>
    /// Ten times the vehicle's rating. 0 if it isn't a number, so that a forged record can't prevent the teams from forming.
    /// </summary>
    public int Strength => _fields.Length > VehicleField ? ConvertUtils.StringToInt(_fields[0].Split('_')[0]) : 0;

    /// <summary>The nickname. Bad words are replaced in other players' nicknames, but not in the player's own.</summary>
    public string Nick => ReadField(NickField, ReadNick, " DepackNick: ", defaultValue: "");

    public int VehicleId => ReadField(VehicleField, ParseNumber, " DepackTankId: ", InvalidId);
    public int CannonId => ReadField(CannonField, ParseNumber, " DepackWeaponId: ", InvalidId);

    /// <summary>Number of the platoon or, in a clan war, of the clan's team. 0 if there is none.</summary>
    public int PlatoonId => PlayerNames.GetTeam(text);

    public bool IsPremium =>
        ReadField(PremiumField, static flag => ConvertUtils.StringToInt(flag) != 0, " DepackIsPlatinum: ", defaultValue: true);

    /// <summary>The player's <see cref="UserStats.Skill"/>. Records of older game versions don't contain it.</summary>
    public int Skill
    {
        get
        {
            var isValid = int.TryParse(_fields.ElementAtOrDefault(SkillField), CultureInfo.InvariantCulture, out var skill);
            return isValid ? Math.Clamp(skill, 0, MaxSkill) : DefaultSkill;
        }
    }

    /// <summary>Creates a record for the player on this computer.</summary>
    public static string CreateForPlayer(string nick, int vehicleId, int cannonId, int platoonId, bool isPremium)
    {
        var uniqueTag = string.Create(CultureInfo.InvariantCulture, $"{Dice.NextInteger(100000, 999999)}{Clock.Now % 1000:f3}");
        var clanNick = UserSettings.Instance.CreateClanNick(nick);
        return Create(uniqueTag, clanNick, vehicleId, cannonId, platoonId, isPremium, UserStats.Instance.Skill);
    }

    /// <summary>Creates a record for a bot that this client will drive.</summary>
    public static string CreateForBot(string nick, int vehicleId, int cannonId)
    {
        var uniqueTag = string.Create(CultureInfo.InvariantCulture, $"{GameNetwork.NetPlayerId}.{Dice.NextInteger(100, 999)}");
        var isPremium = Dice.NextInteger(0, 100) < PremiumBotsPercent;
        return Create(uniqueTag, nick, vehicleId, cannonId, platoonId: 0, isPremium, skill: 0);
    }

    private static string Create(string uniqueTag, string nick, int vehicleId, int cannonId, int platoonId, bool isPremium, int skill)
    {
        // The strength comes first, so that sorting the texts sorts the players by strength.
        var strength = (int)(new TankVR(vehicleId).CurrentVR * 10);
        var id = string.Create(CultureInfo.InvariantCulture, $"{strength:00000}_{uniqueTag}");
        return Records.Join(Separator.Participant,
            id, nick, Format(vehicleId), Format(cannonId), Format(platoonId), isPremium ? "1" : "0", Format(skill));
    }

    private string ReadNick(string nick) =>
        UserManager.MakeNickNameValid(text == GameNetwork.NetPlayerName ? nick : BadWords.ReplaceBadWordsWithGoodOnes(nick));

    private T ReadField<T>(int fieldIndex, Func<string, T> parse, string errorLabel, T defaultValue)
    {
        try { return parse(_fields[fieldIndex]); }
        catch (Exception error) when (error is IndexOutOfRangeException or FormatException or OverflowException)
        {
            LogOnce.Error(error.Message + errorLabel + text); // logged only once, because records are read repeatedly
            return defaultValue;
        }
    }

    private static int ParseNumber(string field) => int.Parse(field, NumberStyles.Integer, CultureInfo.InvariantCulture);
    private static string Format(int number) => number.ToString(CultureInfo.InvariantCulture);
}
