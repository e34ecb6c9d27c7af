namespace Fenwaith.Game;

/// <summary>Checks twice a second whether vehicles are capturing the bases, and reports a captured base to the room.</summary>
internal sealed class BaseRules(ImmutableArray<CtbBase> bases, RoomObjectives room)
{
    private const float StepSeconds = 0.5f;

    /// <summary>Largest fraction of a base that may be left on this client when another one reports its capture.</summary>
    private const float MaxRemainingFraction = 0.5f;

    private double _nextStepTime;

    /// <summary>Raised when enemies have begun to capture a base, or no longer do so.</summary>
    public event Action<CtbBase>? AttackChanged;

    /// <summary>Raised when the progress in both bases has been counted or discarded.</summary>
    public event Action? ProgressChanged;

    public ImmutableArray<CtbBase> Bases => bases;

    public void Update(List<VehicleController> vehicles)
    {
        if (bases.IsEmpty || Clock.Now < _nextStepTime) return;
        _nextStepTime = Clock.GetNextDueTime(_nextStepTime, StepSeconds);
        foreach (var teamBase in bases)
        {
            var wasAttacked = teamBase.IsUnderAttack;
            teamBase.UpdateCapture(vehicles, StepSeconds);
            if (teamBase.IsCapturedByLocalVehicle) room.Win(isTeamA: !teamBase.IsTeamA);
            NotifyIfAttackChanged(teamBase, wasAttacked);
        }
        ProgressChanged?.Invoke();
    }

    /// <summary>Discards all progress, because enemies may have captured a lot while this client couldn't see them.</summary>
    public void DiscardProgress()
    {
        foreach (var teamBase in bases)
        {
            var wasAttacked = teamBase.IsUnderAttack;
            teamBase.DiscardProgress();
            NotifyIfAttackChanged(teamBase, wasAttacked);
        }
        ProgressChanged?.Invoke();
    }

    private void NotifyIfAttackChanged(CtbBase teamBase, bool wasAttacked)
    {
        if (teamBase.IsUnderAttack != wasAttacked) AttackChanged?.Invoke(teamBase);
    }

    public bool IsCapturing(VehicleController vehicle)
    {
        foreach (var teamBase in bases)
            if (teamBase.IsBeingCapturedBy(vehicle)) return true;
        return false;
    }

    /// <summary>Whether the team may have captured the other team's base, as seen by this client.</summary>
    public bool CanHaveWon(bool isTeamA)
    {
        foreach (var teamBase in bases)
            if (teamBase.IsTeamA != isTeamA) return teamBase.RemainingFraction <= MaxRemainingFraction;
        return false;
    }
}
