namespace Fenwaith.Game;

/// <summary>
/// Ends the battle on this client: because the room has confirmed a result, because the player leaves, or because the connection is lost.
/// </summary>
public sealed class BattleEnd(GameManager battle, BattlePhase phase)
{
    private const float ResultsDelaySeconds = 5;

    private readonly BattleRewards _rewards = new();

    /// <summary>Whether the player has asked to leave the battle.</summary>
    public bool HasPlayerLeft { get; private set; }

    /// <summary>Ends a battle that hasn't started in time.</summary>
    public void Cancel()
    {
        if (phase.IsOver) return;
        StopFighting(GameResultEnum.NA);
        Finish(GameResultEnum.NA);
    }

    /// <summary>Makes all vehicles cease fire, because the battle is decided or cancelled.</summary>
    internal void StopFighting(GameResultEnum result)
    {
        UserSettings.Instance.LastBattleResult = result == GameResultEnum.Victory ? 1 : 0;
        foreach (var vehicle in battle.Vehicles.All) vehicle.Weapons.StopFire();
        CountForAds();
    }

    /// <summary>Counts this battle towards the next advertisement.</summary>
    public void CountForAds() => _rewards.CountForAds();

    /// <summary>Ends the battle on this client and continues to the results, at once if the player leaves.</summary>
    public void Finish(GameResultEnum result)
    {
        if (phase.IsOver) return;
        CreditPlayer(result);
        StopPlaying();
        battle.gameScore.UpdateScore(battle.Vehicles.All);
        BattleEvents.NotifyBattleEnded(result);
        if (result == GameResultEnum.NA) GoToResults();
        else battle.RunAfter(ResultsDelaySeconds, GoToResults);
    }

    /// <summary>Ends the battle and credits the player's rewards, once.</summary>
    private void CreditPlayer(GameResultEnum result)
    {
        if (phase.IsOver) return;
        phase.End();
        // Leaving the battle while the game is reconnecting counts as a lost connection, not as quitting.
        if (result == GameResultEnum.NA && battle.Reconnection.IsActive) result = GameResultEnum.NetError;
        TeamPlay.War?.CanRejoin = result == GameResultEnum.NetError;
        battle.Stats.GameIsOver(result, battle.GetGameTimeElapsed(), FpsMeter.AvgFps);
        if (!BotHostSettings.Current.IsActive) BattleRewards.CreditPlayer(battle.Stats);
    }

    private void StopPlaying()
    {
        if (battle.View.IsSniperActive) battle.View.DeactivateSniper();
        battle.PlayerControls.HoldVehicle();
        battle.View.HideCrosshairs(battle.Vehicles.Own);
    }

    private static void GoToResults()
    {
        GameNetwork.DisconnectFromServer();
        GameScenes.LoadResults();
    }

    /// <summary>Called when the player closes the window. During a battle, that counts as leaving it, with the same rewards.</summary>
    public void OnGameClosing()
    {
        if (phase.HasStarted && !GameConfig.IsTutorial) CreditPlayer(GameResultEnum.NA);
    }

    /// <summary>Leaves the battle, because the player wants to. There are no rewards if it hasn't started.</summary>
    public void Leave()
    {
        if (HasPlayerLeft) return;
        HasPlayerLeft = true;
        if (phase.IsOver) return;
        if (phase.HasStarted || BotHostSettings.Current.IsActive)
        {
            Finish(GameResultEnum.NA);
            return;
        }
        phase.End();
        GameNetwork.DisconnectFromServer();
        GameScenes.LoadMenu();
    }

    /// <summary>
    /// Ends the battle because the room can't be rejoined. The results follow a few seconds later, or the menu if the battle hasn't
    /// started.
    /// </summary>
    public void EndWithoutRoom()
    {
        if (phase.HasStarted)
        {
            Finish(GameResultEnum.NetError);
            return;
        }
        WindowManager.HideWindowGameReconnect();
        OnConnectionLost();
    }

    /// <summary>Called when the player gives up waiting for the connection.</summary>
    public void LeaveWithoutRoom()
    {
        EndWithoutRoom();
        if (phase.HasStarted) GoToResults();
    }

    /// <summary>Ends the battle for this client, because the connection is lost for good, and tells the player.</summary>
    public void OnConnectionLost()
    {
        if (phase.HasStarted) CreditPlayer(GameResultEnum.NetError);
        else TeamPlay.War?.CanRejoin = true; // the player returns to the menu, and may rejoin a clan war from there
        phase.End();
        GameNetwork.DisconnectFromServer(); // the menu opens a connection of its own
        StopPlaying();
        if (BotHostSettings.Current.IsActive) GameScenes.LoadResults(); // a bot host has nobody to press a button
        else if (!phase.HasStarted) WindowManager.ShowWindowOnDiconnect();
        else WindowManager.ShowWindowOnDiconnectGoToGameResults();
    }

    /// <summary>Ends the battle because of an error in the map, and stops all updates.</summary>
    public void OnFatalError()
    {
        GameScenes.Pause();
        OnConnectionLost();
    }
}
