using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A past or future war of the player's clan.</summary>
/// <param name="ServerWarTime">When the war begins, by the server's clock.</param>
/// <param name="MapID">Index into <see cref="AppConstant.SceneGames"/>.</param>
/// <param name="Status">One of <see cref="WarStates"/>.</param>
public sealed record BrigadeWar(
    string ChallangerTag, string InvitedTag, DateTime ServerWarTime, string RoomName, string Era, int MapID, string Status)
{
    /// <summary>How long after the start the teams can still join, unless the battle has begun.</summary>
    private const double JoinSeconds = 960;

    internal static BrigadeWar Read(FieldReader fields) => new(
        ChallangerTag: fields.Text(),
        InvitedTag: fields.Text(),
        ServerWarTime: ParseTime(fields.Text()) ?? DateTime.MinValue,
        RoomName: fields.Text(),
        Era: fields.Text(),
        MapID: fields.Int(1, AppConstant.SceneGames.Length) - 1,
        Status: fields.Text());

    /// <summary>Parses a time from the server. Null if it is invalid or too far in the future to calculate with.</summary>
    internal static DateTime? ParseTime(string text)
    {
        var isTime = DateTime.TryParseExact(text, Records.TimeFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time);
        return isTime && time.Year < UpgradeRecord.NeverYear ? time : null;
    }

    public bool IsChallenger => ChallangerTag == ClanManager.ClanShortcutString;

    /// <summary>True before and during the war, until one side has reported the result. If nobody joins, the server ends the war.</summary>
    public bool IsOpen => Status == WarStates.NotStarted;

    /// <summary>Whether the war is being fought or its result is being processed.</summary>
    public bool IsOngoing => Status == WarStates.Processing || IsOpen && SecondsLeft <= 0;

    /// <summary>Whether the team can join the battle now.</summary>
    public bool CanBeJoined => IsOpen && SecondsLeft is <= 0 and > -JoinSeconds;

    public bool IsModernEra => Era != "WW2";
    public string EnemyTag => IsChallenger ? InvitedTag : ChallangerTag;

    /// <summary>Seconds until the war begins; negative afterwards.</summary>
    public double SecondsLeft => (ServerWarTime - BrigadeBattlesController.ServerTime).TotalSeconds;

    /// <summary>True for a victory of the player's clan, false for a defeat, null for a draw or while undecided.</summary>
    public bool? HasWon => Status switch
    {
        WarStates.VictoryChallenger or WarStates.ForfeitInvited => IsChallenger,
        WarStates.VictoryInvited or WarStates.ForfeitChallenger => !IsChallenger,
        WarStates.ForfeitBoth => false,
        _ => null,
    };

    /// <summary>The result for the player's clan; null until it is decided.</summary>
    public Phrase? Result => HasWon switch
    {
        true => Words.Victory,
        false => Words.Defeat,
        _ => Status == WarStates.Draw ? Words.Draw : null,
    };
}
