namespace Fenwaith.Game;

/// <summary>
/// What all clients in a room know about a player or a bot before its vehicle is spawned. It is sent as a text, which also identifies the
/// participant, for example "00310_4711.%$%.Ann.%$%.10101.%$%.1010101.%$%.0.%$%.1.%$%.15".
/// </summary>
public sealed record ParticipantRecord
{
    public const int InvalidId = 99999;

    /// <summary>Platoon number in the record of a bot host, whose own vehicle is driven by a bot too.</summary>
    public const int BotHostPlatoonId = -1;

    /// <summary>Default value of <see cref="UserStats.Skill"/>.</summary>
    internal const int DefaultSkill = 15;

    /// <summary>Maximum of <see cref="UserStats.Skill"/>, for players who usually destroy all enemies in a battle.</summary>
    internal const int MaxSkill = 60;

    /// <summary>Factor that turns a vehicle's rating, which has one decimal, into a whole number: the strength.</summary>
    internal const int StrengthPerRating = 10;

    // Positions in the text. A unique tag follows the strength. Field 4 is the platoon, which PlayerNames reads.
    private const int StrengthField = 0, NickField = 1, VehicleField = 2, CannonField = 3, PremiumField = 5, SkillField = 6;

    /// <summary>Ten times the vehicle's rating, to form equal teams. 0 if the text contains no number.</summary>
    public int Strength { get; init; }

    /// <summary>The nickname as the participant's client has sent it. Show <see cref="GetDisplayNick"/> instead.</summary>
    public string Nick { get; init; } = "";

    public int VehicleId { get; init; }
    public int CannonId { get; init; }

    /// <summary>Number of the platoon or, in a clan war, of the clan's team. 0 if there is none.</summary>
    public int PlatoonId { get; init; }

    public bool IsPremium { get; init; }

    /// <summary>The player's <see cref="UserStats.Skill"/>. Records of older game versions don't contain it.</summary>
    public int Skill { get; init; }

    /// <summary>Reads a record. Logs invalid fields, and replaces them with default values.</summary>
    public static ParticipantRecord Parse(string text)
    {
        var fields = Records.Split(text, Separator.Participant);
        // In the menu, players only have a nickname. It may begin with a number, which isn't a strength.
        var isPlainNick = fields.Length <= VehicleField;
        var hasSkill = int.TryParse(fields.ElementAtOrDefault(SkillField), CultureInfo.InvariantCulture, out var skill);
        return new()
        {
            Strength = isPlainNick ? 0 : ConvertUtils.StringToInt(fields[StrengthField].Split('_')[0]),
            Nick = ReadField(NickField, "DepackNick") ?? "",
            VehicleId = ReadId(VehicleField, "DepackTankId"),
            CannonId = ReadId(CannonField, "DepackWeaponId"),
            PlatoonId = PlayerNames.GetTeam(text),
            IsPremium = ConvertUtils.StringToInt(ReadField(PremiumField, "DepackIsPlatinum") ?? "1") != 0,
            Skill = hasSkill ? Math.Clamp(skill, 0, MaxSkill) : DefaultSkill,
        };

        string? ReadField(int index, string errorLabel)
        {
            if (index < fields.Length) return fields[index];
            LogInvalid("Missing field", errorLabel);
            return null;
        }

        int ReadId(int index, string errorLabel)
        {
            if (ReadField(index, errorLabel) is not { } field) return InvalidId;
            if (int.TryParse(field, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id)) return id;
            LogInvalid("Not a number", errorLabel);
            return InvalidId;
        }

        // Logged only once, because records are read repeatedly.
        void LogInvalid(string problem, string errorLabel) => LogOnce.Error($"{problem} {errorLabel}: {text}");
    }

    public string Serialize(string uniqueTag)
    {
        // The strength comes first, so that sorting the texts sorts the players by strength.
        var id = string.Create(CultureInfo.InvariantCulture, $"{Strength:00000}_{uniqueTag}");
        return Records.Join(Separator.Participant,
            id, Nick, Format(VehicleId), Format(CannonId), Format(PlatoonId), IsPremium ? "1" : "0", Format(Skill));
    }

    /// <summary>The nickname to show. Bad words are replaced in other players' nicknames, but not in the player's own.</summary>
    public string GetDisplayNick(bool isOwn) =>
        UserManager.MakeNickNameValid(isOwn ? Nick : BadWords.ReplaceBadWordsWithGoodOnes(Nick));

    private static string Format(int number) => number.ToString(CultureInfo.InvariantCulture);
}
