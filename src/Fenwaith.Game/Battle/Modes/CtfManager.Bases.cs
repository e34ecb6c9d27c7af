namespace Fenwaith.Game;

// Bases: both are checked twice a second, and the HUD shows how much of them is captured.
public sealed partial class CtfManager
{
    private const float step_delay = 0.5f;

    private double _nextStepTime;

    /// <summary>Whether the vehicle is capturing the other team's base.</summary>
    public bool IsCapturingBase(VehicleController vehicle)
    {
        foreach (var teamBase in Bases)
            if (teamBase.IsBeingCapturedBy(vehicle)) return true;
        return false;
    }

    private void UpdateBases(GameManager battle)
    {
        if (Bases.IsEmpty || Clock.Now < _nextStepTime) return;
        _nextStepTime = Clock.GetNextDueTime(_nextStepTime, step_delay);
        foreach (var teamBase in Bases)
        {
            var wasAttacked = teamBase.IsUnderAttack;
            if (teamBase.UpdateCapture(battle.GetAllTankControllers(), step_delay))
                RoomPropsManager.WinByObjective(!teamBase.IsTeamA, delivererId: 0);
            if (teamBase.IsUnderAttack != wasAttacked) AnnounceAttack(teamBase);
        }
        ShowBases(battle);
    }

    /// <summary>
    /// Discards the progress counted in both bases, because enemies may have captured a lot while this client couldn't see them. The bases
    /// are checked again once all vehicles have had time to arrive.
    /// </summary>
    private void ResetBases()
    {
        _basesResumeTime = Clock.Now + SecondsToCatchUp;
        foreach (var teamBase in Bases)
        {
            var wasAttacked = teamBase.IsUnderAttack;
            teamBase.DiscardProgress();
            if (wasAttacked) AnnounceAttack(teamBase);
        }
        if (gameManager is { } battle) ShowBases(battle);
    }

    private static void AnnounceAttack(CtbBase teamBase)
    {
        var (guiManager, audioController) = (GameGuiManager.Instance, AudioController.Instance);
        switch (teamBase)
        {
            case { IsEnemy: true, IsUnderAttack: true }:
                guiManager?.ActivateEnemyBaseAnimation();
                audioController?.PlayEnemyBaseStolenStart();
                break;
            case { IsEnemy: true }:
                guiManager?.DeactivateEnemyBaseAnimation();
                break;
            case { IsUnderAttack: true }:
                guiManager?.ActivateMyBaseAnimation();
                audioController?.PlayOurBaseStolenStart();
                break;
            default:
                guiManager?.DeactivateMyBaseAnimation();
                break;
        }
    }

    /// <summary>Shows the large progress bar to a player who is capturing the enemy base, and the small one to everyone else.</summary>
    private void ShowBases(GameManager battle)
    {
        if (GameGuiManager.Instance is not { } guiManager) return;
        var isUnderAttack = false;
        var isCapturing = battle.GetMyTankController() is { } ownVehicle && IsCapturingBase(ownVehicle);
        foreach (var teamBase in Bases)
        {
            isUnderAttack |= teamBase.IsUnderAttack;
            if (teamBase.IsEnemy)
            {
                guiManager.SetEnemyMainBaseProgress(teamBase.BaseCapturedValue);
                guiManager.SetEnemySecondaryBaseProgress(teamBase.BaseCapturedValue);
            }
            else
            {
                guiManager.SetMyMainBaseProgress(teamBase.BaseCapturedValue);
                guiManager.SetMySecondarynBaseProgress(teamBase.BaseCapturedValue);
            }
        }
        if (isCapturing) guiManager.ActivateMainBaseProgressbar();
        else guiManager.DeactivateMainBaseProgressbar();
        if (isUnderAttack && !isCapturing) guiManager.ActivateSecondaryProgressbar();
        else guiManager.DeactivateSecondaryProgressbar();
    }
}
