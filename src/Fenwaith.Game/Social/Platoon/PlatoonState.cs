namespace Fenwaith.Game;

/// <summary>How far the player and a teammate are with their platoon.</summary>
public enum PlatoonStage
{
    Alone,
    Inviting, // the player has invited another one, who hasn't answered yet
    Invited, // another player is waiting for this one to answer their invitation
    Together,
    Separated, // the teammate is in a battle or offline, and has to confirm that they are still in the platoon
}

/// <summary>Whether the player wants to start a battle with the platoon.</summary>
public enum Readiness
{
    NotReady,
    Paused, // the player counts as ready again as soon as no window covers the platoon's page
    Ready,
}

/// <summary>The state of the player's platoon. It is never changed, only replaced by the next one.</summary>
/// <param name="OtherNick">The other player's nickname when the platoon or the invitation began. Empty if the player is alone.</param>
/// <param name="IsLeader">Whether this player leads the platoon. Usually, that is the one who sent the invitation.</param>
public sealed record PlatoonState(
    PlatoonStage Stage, string OtherNick, bool IsLeader, Readiness Readiness = Readiness.NotReady, bool IsTeammateReady = false)
{
    public static readonly PlatoonState Alone = new(PlatoonStage.Alone, OtherNick: "", IsLeader: false);

    public bool IsInPlatoon => Stage is PlatoonStage.Together or PlatoonStage.Separated;
    public bool IsReady => Readiness == Readiness.Ready;
    public bool CanPlay => Stage == PlatoonStage.Together && IsLeader && IsReady && IsTeammateReady;
}
