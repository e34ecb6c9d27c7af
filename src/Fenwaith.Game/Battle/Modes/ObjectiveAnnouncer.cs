namespace Fenwaith.Game;

/// <summary>Tells the player, on the HUD and with sounds, what happens to the flags and bases.</summary>
internal static class ObjectiveAnnouncer
{
    public static void Subscribe(FlagRules flagRules, BaseRules baseRules)
    {
        flagRules.TheftStarted += OnTheftStarted;
        flagRules.Moved += OnFlagMoved;
        flagRules.DeliveryBlocked += static () => GameGuiManager.Instance?.ShowNoFriendsFlag();
        baseRules.AttackChanged += OnAttackChanged;
        baseRules.ProgressCounted += () => ShowBases(baseRules);
    }

    private static void OnTheftStarted(CtfFlag flag)
    {
        if (!flag.IsEnemy) AudioController.Instance?.PlayOurBaseStolenStart();
    }

    private static void OnFlagMoved(CtfFlag flag, bool wasAtHome)
    {
        // The room also reports the flags when the player joins or reconnects.
        var isInBattle = Registry<GameManager>.NewestComponent is { IsGameStarted: true, IsGameOver: false };
        if (!isInBattle || GameNetManager.Instance is { IsReconnecting: true }) return;
        var (guiManager, audioController) = (GameGuiManager.Instance, AudioController.Instance);
        if (flag.CarrierId == 0)
        {
            if (!flag.IsEnemy) guiManager?.ShowFriendlyFlagReturned();
            audioController?.PlayFlagReturned();
            return;
        }
        if (flag.Carrier is { isMine: true }) guiManager?.ShowDeliverTheFlag();
        else if (wasAtHome && flag.IsEnemy) guiManager?.ShowEnemyFlagStolen();
        else if (wasAtHome) guiManager?.ShowFriendlyFlagStolen();
        if (!wasAtHome) audioController?.PlayMoveFlagFromVehicleToVehicle();
        else if (flag.IsEnemy) audioController?.PlayEnemyFlagStolen();
        else audioController?.PlayFriendlyFlagStolen();
    }

    private static void OnAttackChanged(CtbBase teamBase)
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
    private static void ShowBases(BaseRules baseRules)
    {
        if (Registry<GameManager>.NewestComponent is not { } battle || GameGuiManager.Instance is not { } guiManager) return;
        var isUnderAttack = false;
        foreach (var teamBase in baseRules.Bases)
        {
            isUnderAttack |= teamBase.IsUnderAttack;
            ShowProgress(guiManager, teamBase);
        }
        var isCapturing = battle.GetMyTankController() is { } ownVehicle && baseRules.IsCapturing(ownVehicle);
        if (isCapturing) guiManager.ActivateMainBaseProgressbar();
        else guiManager.DeactivateMainBaseProgressbar();
        if (isUnderAttack && !isCapturing) guiManager.ActivateSecondaryProgressbar();
        else guiManager.DeactivateSecondaryProgressbar();
    }

    private static void ShowProgress(GameGuiManager guiManager, CtbBase teamBase)
    {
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

    /// <summary>Plays the sound for a captured flag. A captured base has none.</summary>
    public static void AnnounceVictory(bool isOwnVictory)
    {
        if (isOwnVictory) AudioController.Instance?.PlayEnemyFlagCaptured();
        else AudioController.Instance?.PlayFriendFlagCaptured();
    }
}
