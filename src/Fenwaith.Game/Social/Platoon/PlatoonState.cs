namespace Fenwaith.Game;

/// <summary>How far the player and a teammate are with their platoon.</summary>
public enum PlatoonStage
{
    Alone,

    /// <summary>The player has invited another one, who hasn't answered yet.</summary>
    Inviting,

    /// <summary>Another player is waiting for this one to answer their invitation.</summary>
    Invited,

    /// <summary>Both players are in the platoon.</summary>
    Together,

    /// <summary>
    /// The platoon continues, but the teammate hasn't returned from a battle yet, or has lost their connection. They have to confirm that
    /// they are still in it.
    /// </summary>
    Separated,
}

/// <summary>Whether the player wants to start a battle with the platoon.</summary>
public enum Readiness
{
    NotReady,

    /// <summary>The player counts as ready again as soon as no window covers the platoon's page.</summary>
    Paused,
    Ready,
}

/// <summary>The state of the player's platoon. It is never changed, only replaced by the next one.</summary>
/// <param name="IsLeader">Whether this player leads the platoon. Usually, that is the one who sent the invitation.</param>
public sealed record PlatoonState(
    PlatoonStage Stage, bool IsLeader = false, Readiness Readiness = Readiness.NotReady, bool IsTeammateReady = false)
{
    public static readonly PlatoonState
        Alone = new(PlatoonStage.Alone),
        Inviting = new(PlatoonStage.Inviting, IsLeader: true),
        Invited = new(PlatoonStage.Invited);

    public bool IsInPlatoon => Stage is PlatoonStage.Together or PlatoonStage.Separated;
    public bool IsReady => Readiness == Readiness.Ready;
    public bool CanPlay => Stage == PlatoonStage.Together && IsLeader && IsReady && IsTeammateReady;

    public static PlatoonState Join(bool isLeader) => new(PlatoonStage.Together, isLeader);

    /// <summary>The teammate is away. When they are back, they report whether they are ready.</summary>
    public PlatoonState Separate() => this with { Stage = PlatoonStage.Separated, IsTeammateReady = false };
    public PlatoonState Reunite() => this with { Stage = PlatoonStage.Together };
}
