using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A war of the player's clan, past or to come.</summary>
/// <param name="ServerWarTime">By the server's clock.</param>
/// <param name="MapID">Index into <see cref="AppConstant.SceneGames"/>.</param>
/// <param name="Status">One of <see cref="WarStates"/>.</param>
public sealed record BrigadeWar(
    string ChallangerTag, string InvitedTag, DateTime ServerWarTime, string RoomName, string Era, int MapID, string Status)
{
    /// <summary>So long after its time its teams may still go there, if their battle hasn't begun.</summary>
    private const double SecondsToCome = 960;

    internal static BrigadeWar Read(FieldReader fields) => new(
        ChallangerTag: fields.Text(),
        InvitedTag: fields.Text(),
        ServerWarTime: ReadTime(fields.Text()) ?? DateTime.MinValue,
        RoomName: fields.Text(),
        Era: fields.Text(),
        MapID: fields.Whole(1, AppConstant.SceneGames.Length) - 1,
        Status: fields.Text());

    /// <summary>A time of the server's; none that can't be counted with.</summary>
    internal static DateTime? ReadTime(string text)
    {
        var isTime = DateTime.TryParseExact(text, Records.TimeForm, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time);
        return isTime && time.Year < UpgradeRecord.NeverYear ? time : null;
    }

    public bool IsChallenger => ChallangerTag == ClanManager.ClanShortcutString;

    /// <summary>It is to come, or not over yet. The server ends it when nobody comes.</summary>
    public bool IsOpen => Status == WarStates.NotStarted;

    /// <summary>It is fought, or its result is counted.</summary>
    public bool IsGoingOn => Status == WarStates.Processing || IsOpen && SecondsLeft <= 0;

    /// <summary>Whoever fights may go there.</summary>
    public bool IsEntered => IsOpen && SecondsLeft is <= 0 and > -SecondsToCome;

    public bool IsModernEra => Era != "WW2";
    public string EnemyTag => IsChallenger ? InvitedTag : ChallangerTag;

    /// <summary>Until it begins; less than 0 afterwards.</summary>
    public double SecondsLeft => (ServerWarTime - BrigadeBattlesController.ServerTime).TotalSeconds;

    /// <summary>As it looks from here: true is a victory, false a defeat.</summary>
    public bool? HasWon => Status switch
    {
        WarStates.VictoryChallenger or WarStates.ForfeitInvited => IsChallenger,
        WarStates.VictoryInvited or WarStates.ForfeitChallenger => !IsChallenger,
        WarStates.ForfeitBoth => false,
        _ => null,
    };

    /// <summary>In a word, as soon as it is decided.</summary>
    public Phrase? Result => HasWon switch
    {
        true => Words.Victory,
        false => Words.Defeat,
        _ => Status == WarStates.Draw ? Words.Draw : null,
    };
}
