namespace Fenwaith.Game;

// Bases: both are checked twice a second, and the HUD shows how much of them is captured.
public sealed partial class CtfManager
{
    private const float step_delay = 0.5f;

    private double _nextStep;

    /// <summary>Whether the vehicle is capturing the other team's base.</summary>
    public bool IsTakingBase(VehicleController vehicle)
    {
        foreach (var place in Bases)
            if (place.IsTakenBy(vehicle)) return true;
        return false;
    }

    private void UpdateBases(GameManager battle)
    {
        if (Bases.IsEmpty || Clock.Now < _nextStep) return;
        _nextStep = Clock.NextDue(_nextStep, step_delay);
        foreach (var place in Bases)
        {
            var wasAttacked = place.IsUnderAttack;
            if (place.UpdateCapture(battle.GetAllTankControllers(), step_delay))
                RoomPropsManager.WinByObjective(!place.IsTeamA, deliverer: 0);
            if (place.IsUnderAttack != wasAttacked) AnnounceAttack(place);
        }
        ShowBases(battle);
    }

    /// <summary>
    /// Discards the progress counted in both bases, because enemies may have captured a lot while this client couldn't see them. The bases
    /// are checked again once all vehicles have had time to arrive.
    /// </summary>
    private void ResetBases()
    {
        _basesResumeAt = Clock.Now + SecondsToCatchUp;
        foreach (var place in Bases)
        {
            var wasAttacked = place.IsUnderAttack;
            place.ForgetProgress();
            if (wasAttacked) AnnounceAttack(place);
        }
        if (gameManager is { } battle) ShowBases(battle);
    }

    private static void AnnounceAttack(CtbBase place)
    {
        var (screen, voice) = (GameGuiManager.Instance, AudioController.Instance);
        switch (place)
        {
            case { IsEnemy: true, IsUnderAttack: true }:
                screen?.ActivateEnemyBaseAnimation();
                voice?.PlayEnemyBaseStolenStart();
                break;
            case { IsEnemy: true }:
                screen?.DeactivateEnemyBaseAnimation();
                break;
            case { IsUnderAttack: true }:
                screen?.ActivateMyBaseAnimation();
                voice?.PlayOurBaseStolenStart();
                break;
            default:
                screen?.DeactivateMyBaseAnimation();
                break;
        }
    }

    /// <summary>Shows the large progress bar to a player who is capturing the enemy base, and the small one to everyone else.</summary>
    private void ShowBases(GameManager battle)
    {
        if (GameGuiManager.Instance is not { } screen) return;
        var isUnderAttack = false;
        var isTaking = battle.GetMyTankController() is { } own && IsTakingBase(own);
        foreach (var place in Bases)
        {
            isUnderAttack |= place.IsUnderAttack;
            if (place.IsEnemy)
            {
                screen.SetEnemyMainBaseProgress(place.BaseCapturedValue);
                screen.SetEnemySecondaryBaseProgress(place.BaseCapturedValue);
            }
            else
            {
                screen.SetMyMainBaseProgress(place.BaseCapturedValue);
                screen.SetMySecondarynBaseProgress(place.BaseCapturedValue);
            }
        }
        if (isTaking) screen.ActivateMainBaseProgressbar();
        else screen.DeactivateMainBaseProgressbar();
        if (isUnderAttack && !isTaking) screen.ActivateSecondaryProgressbar();
        else screen.DeactivateSecondaryProgressbar();
    }
}
