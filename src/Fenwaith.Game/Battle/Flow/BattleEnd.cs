namespace Fenwaith.Game;

/// <summary>Ends the battle on this client, and continues to the results, or to the menu if it hasn't started.</summary>
public sealed class BattleEnd(
    Component scene, NetworkSession network, BattlePhase phase, BattleVehicles vehicles, GameScore score, GameStats stats,
    PlayerControls controls, PlayerView view)
{
    private const float ResultsDelaySeconds = 5;

    private bool _isCountedForAds;

    public bool HasPlayerLeft { get; private set; }

    /// <summary>Ends a battle that hasn't started in time. Only bot hosts do this, and they get no rewards.</summary>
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
        foreach (var vehicle in vehicles.All) vehicle.Weapons.StopFire();
        CountForAds();
    }

    /// <summary>Counts this battle, once, towards the next advertisement.</summary>
    public void CountForAds()
    {
        if (!_isCountedForAds) BattleRewards.CountForAds(UserSettings.Instance);
        _isCountedForAds = true;
    }

    /// <summary>Ends the battle on this client and continues to the results, at once if the player leaves.</summary>
    public void Finish(GameResultEnum result)
    {
        if (phase.IsOver) return;
        EndPhase(result);
        StopPlaying();
        score.Update(vehicles.All);
        foreach (var listener in IBattleListener.All) listener.OnBattleEnded(result);
        if (result == GameResultEnum.NA) GoToResults();
        else scene.RunAfter(ResultsDelaySeconds, GoToResults);
    }

    /// <summary>Ends the battle, completes its statistics and credits the player's rewards. Does nothing if it is already over.</summary>
    private void EndPhase(GameResultEnum result)
    {
        if (phase.IsOver) return;
        phase.End();
        // Leaving the battle while the game is reconnecting counts as a lost connection, not as quitting.
        var hasLostConnection = result == GameResultEnum.NetError || (result == GameResultEnum.NA && phase.IsReconnecting);
        TeamPlay.War?.CanRejoin = hasLostConnection;
        stats.Complete(hasLostConnection ? GameResultEnum.NetError : result, phase.ElapsedSeconds, FpsMeter.AvgFps);
        if (!BotHostSettings.Current.IsActive) BattleRewards.CreditPlayer(stats);
    }

    private void StopPlaying()
    {
        if (view.IsSniperActive) view.DeactivateSniper();
        controls.HoldVehicle();
        view.StopAiming(vehicles.Own);
    }

    private void GoToResults()
    {
        network.Disconnect();
        GameScenes.LoadResults();
    }

    /// <summary>Called when the player closes the window. During a battle, that counts as leaving it, with the same rewards.</summary>
    public void OnGameClosing()
    {
        if (phase.HasStarted && !GameConfig.IsTutorial) EndPhase(GameResultEnum.NA);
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
        network.Disconnect();
        GameScenes.LoadMenu();
    }

    /// <summary>Called when the player gives up waiting for the connection. Doesn't make them wait for the results.</summary>
    public void LeaveWithoutRoom()
    {
        EndWithoutRoom();
        if (phase.HasStarted) GoToResults();
    }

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

    /// <summary>Ends the battle without trying to reconnect, and tells the player in a window, which leads on to the next scene.</summary>
    public void OnConnectionLost()
    {
        if (phase.HasStarted) EndPhase(GameResultEnum.NetError);
        else TeamPlay.War?.CanRejoin = true; // the player returns to the menu, and may rejoin a clan war from there
        phase.End();
        network.Disconnect(); // the menu opens a connection of its own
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
