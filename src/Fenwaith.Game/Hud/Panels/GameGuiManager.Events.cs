namespace Fenwaith.Game;

// Updates the HUD after events in the battle.
public sealed partial class GameGuiManager
{
    private const float StartBannerSeconds = 4;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Screen;

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage.Vehicle is { isMine: true, IsDestroyed: false }) ShowHitFlash();
    }

    void IBattleListener.OnVehicleDestroyed(VehicleController vehicle)
    {
        if (!vehicle.isMine || GameManager.Instance is { IsGameOver: true }) return; // the result is shown instead of the spectator HUD
        DeActivateChat();
        ShowOnKillSPectate();
    }

    void IBattleListener.OnKillConfirmed(VehicleController vehicle, VehicleController? shooter)
    {
        if (shooter is { isMine: true } && !IsMuteVoiceEnemyDestroy) GameAudioManager.Instance.PlayAudioKilledEnemyVoiceRandom();
    }

    void IBattleListener.OnScoreChanged(GameScore score) => UpdateScore(score.myteamAlive, score.enemiesAlive);

    void IBattleListener.OnBattleStarted()
    {
        ActivateGunSight();
        ActivateGunSightIndicator();
        ActivateChat();
        HideWaitingForPlayers();
        DeactivateWaitingForPlayersBar();
        HidePanelTeamList();
        if (!GameConfig.IsTutorial) ShowStartFewSecs(StartBannerSeconds);
    }

    void IBattleListener.OnBattleEnded(GameResultEnum result) =>
        ShowResults(result, CtfManager.Instance?.CtfGameResult ?? GameResultEnum.NA);
}
