namespace Fenwaith.Game;

/// <summary>A past or future war of the player's clan. Our code calls it <see cref="ClanWar"/>.</summary>
/// <param name="StartTime">Start time of the war, according to the server's clock.</param>
/// <param name="MapIndex">Index of the map in <see cref="AppConstant.SceneGames"/>.</param>
/// <param name="Status">Current status of the war, one of <see cref="WarStates"/>.</param>
public sealed partial record BrigadeWar(
    string ChallengerTag, string InvitedTag, DateTime StartTime, string RoomName, string Era, int MapIndex, string Status)
{
    /// <summary>Seconds after the start of a clan war during which players can still join it, unless the battle has begun.</summary>
    private const double JoinTimeoutSeconds = 960;

    public required string OwnTag { get; init; }
    public required ServerClock ServerClock { get; init; }

    internal static ClanWar Read(FieldReader fields, string ownTag, ServerClock serverClock) => new(
        ChallengerTag: fields.ReadText(),
        InvitedTag: fields.ReadText(),
        StartTime: ParseTime(fields.ReadText()) ?? DateTime.MinValue,
        RoomName: fields.ReadText(),
        Era: fields.ReadText(),
        MapIndex: fields.ReadInt(1, AppConstant.SceneGames.Length) - 1, // the server counts maps from 1
        Status: fields.ReadText())
    {
        OwnTag = ownTag,
        ServerClock = serverClock,
    };

    /// <summary>Parses a time from the server. Returns null if it is invalid or too far in the future for calculations.</summary>
    internal static DateTime? ParseTime(string text)
    {
        var isValid = DateTime.TryParseExact(text, Records.TimeFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time);
        return isValid && time.Year < UpgradeTime.NoUpgradeYear ? time : null;
    }

    public bool IsChallenger => ChallengerTag == OwnTag;
    public string EnemyTag => IsChallenger ? InvitedTag : ChallengerTag;
    public bool IsModernEra => Era != "WW2";

    /// <summary>Seconds until the war begins. Negative after that.</summary>
    public double SecondsLeft => (StartTime - ServerClock.Now).TotalSeconds;
    private bool HasBegun => SecondsLeft <= 0;

    /// <summary>Whether no result has been reported yet, as before and during the war. If nobody joins it, the server ends it.</summary>
    public bool IsOpen => Status == WarStates.NotStarted;

    /// <summary>Whether the war has begun and has no final result yet.</summary>
    public bool IsOngoing => Status == WarStates.Processing || (IsOpen && HasBegun);

    public bool CanBeJoined => IsOpen && HasBegun && SecondsLeft > -JoinTimeoutSeconds;

    /// <summary>Whether the player's clan has won. Null for a draw, and while there is no result.</summary>
    public bool? HasWon => Status switch
    {
        WarStates.VictoryChallenger or WarStates.ForfeitInvited => IsChallenger,
        WarStates.VictoryInvited or WarStates.ForfeitChallenger => !IsChallenger,
        WarStates.ForfeitBoth => false,
        _ => null,
    };

    /// <summary>The result for the player's clan, or null while there is none.</summary>
    public Phrase? Result => HasWon switch
    {
        true => UiText.Victory,
        false => UiText.Defeat,
        _ => Status == WarStates.Draw ? UiText.Draw : null,
    };
}
