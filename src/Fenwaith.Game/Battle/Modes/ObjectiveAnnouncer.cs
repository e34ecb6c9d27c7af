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
        if (!flag.IsEnemy) AudioController.Instance?.Play(Announcement.OurBaseStolenStart);
    }

    private static void OnFlagMoved(CtfFlag flag, bool wasAtHome)
    {
        // The room also reports the flags when the player joins or reconnects.
        if (Registry<GameManager>.NewestComponent is not { IsGameStarted: true, IsGameOver: false, Reconnection.IsActive: false }) return;
        var (guiManager, audioController) = (GameGuiManager.Instance, AudioController.Instance);
        if (flag.CarrierId == 0)
        {
            if (!flag.IsEnemy) guiManager?.ShowFriendlyFlagReturned();
            audioController?.Play(Announcement.FlagReturned);
            return;
        }
        if (flag.Carrier is { isMine: true }) guiManager?.ShowDeliverTheFlag();
        else if (wasAtHome && flag.IsEnemy) guiManager?.ShowEnemyFlagStolen();
        else if (wasAtHome) guiManager?.ShowFriendlyFlagStolen();
        if (!wasAtHome) audioController?.Play(Announcement.MoveFlagFromVehicleToVehicle);
        else if (flag.IsEnemy) audioController?.Play(Announcement.EnemyFlagStolen);
        else audioController?.Play(Announcement.FriendlyFlagStolen);
    }

    private static void OnAttackChanged(CtbBase teamBase)
    {
        GameGuiManager.Instance?.BaseProgressBars.ShowAttack(teamBase.IsEnemy, teamBase.IsUnderAttack);
        if (!teamBase.IsUnderAttack) return;
        if (teamBase.IsEnemy) AudioController.Instance?.Play(Announcement.EnemyBaseStolenStart);
        else AudioController.Instance?.Play(Announcement.OurBaseStolenStart);
    }

    /// <summary>Shows the large progress bar to a player who is capturing the enemy base, and the small one to everyone else.</summary>
    private static void ShowBases(BaseRules baseRules)
    {
        if (Registry<GameManager>.NewestComponent is not { } battle) return;
        if (GameGuiManager.Instance is not { BaseProgressBars: var progressBars }) return;
        var isUnderAttack = false;
        foreach (var teamBase in baseRules.Bases)
        {
            isUnderAttack |= teamBase.IsUnderAttack;
            progressBars.ShowProgress(teamBase.IsEnemy, teamBase.BaseCapturedValue);
        }
        var isCapturing = battle.Vehicles.Own is { } ownVehicle && baseRules.IsCapturing(ownVehicle);
        progressBars.Large.IsVisible = isCapturing;
        progressBars.Small.IsVisible = isUnderAttack && !isCapturing;
    }

    /// <summary>Plays the sound for a captured flag. A captured base has none.</summary>
    public static void AnnounceVictory(bool isOwnVictory)
    {
        if (isOwnVictory) AudioController.Instance?.Play(Announcement.EnemyFlagCaptured);
        else AudioController.Instance?.Play(Announcement.FriendFlagCaptured);
    }
}
