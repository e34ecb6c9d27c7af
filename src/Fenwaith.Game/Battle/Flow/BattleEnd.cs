namespace Fenwaith.Game;

/// <summary>
/// Ends the battle on this client. Once it has started, any end leads to the results and rewards, even if the player leaves or loses the
/// connection. Before the start, it leads back to the menu, except on a bot host, which always goes on to the results.
/// </summary>
/// <param name="war">The clan war to which the battle belongs, if any.</param>
internal sealed class BattleEnd(
    BattleExit exit, BattlePhase phase, BattleVehicles vehicles, GameScore score, BattleRewards rewards, PlayerControls controls,
    BotHostSettings botHost, ClanWarBattle? war)
{
    public bool HasPlayerLeft { get; private set; }

    /// <summary>Makes all vehicles cease fire, because the battle is decided or cancelled.</summary>
    public void StopFighting(GameResultEnum result)
    {
        rewards.OnDecided(result);
        foreach (var vehicle in vehicles.All) vehicle.Weapons.StopFire();
    }

    /// <summary>Ends the battle and opens the results: at once if the result is NA, or else after a few seconds.</summary>
    /// <param name="result">NA if the player has left or the battle was cancelled.</param>
    public void Finish(GameResultEnum result)
    {
        if (phase.IsOver) return;
        EndAndCreditPlayer(result);
        controls.StopPlaying();
        score.Update(vehicles.All);
        foreach (var listener in IBattleListener.All) listener.OnBattleEnded(result);
        if (result == GameResultEnum.NA) exit.OpenResults();
        else exit.OpenResultsLater();
    }

    /// <summary>Ends a battle that hasn't started in time. Only bot hosts do this.</summary>
    public void Cancel()
    {
        if (phase.IsOver) return;
        StopFighting(GameResultEnum.NA);
        Finish(GameResultEnum.NA);
    }

    /// <summary>Leaves the battle, because the player wants to.</summary>
    public void Leave()
    {
        if (HasPlayerLeft) return;
        HasPlayerLeft = true;
        if (phase.IsOver) return;
        if (phase.HasStarted || botHost.IsActive)
        {
            Finish(GameResultEnum.NA);
            return;
        }
        phase.End();
        exit.OpenMenu();
    }

    /// <summary>Called when the player closes the game. During a battle, that counts as leaving it, with the same rewards.</summary>
    public void OnGameClosing()
    {
        if (phase.HasStarted) EndAndCreditPlayer(GameResultEnum.NA);
    }

    /// <summary>Called when the player no longer wants to wait for the connection. Doesn't make them wait for the results either.</summary>
    public void GiveUpReconnecting()
    {
        OnReconnectFailed();
        if (phase.HasStarted) exit.OpenResults(); // at once, instead of after the usual delay
    }

    public void OnReconnectFailed()
    {
        if (phase.HasStarted) Finish(GameResultEnum.NetError);
        else OnConnectionLost();
    }

    /// <summary>Ends the battle without trying to reconnect, and tells the player in a window, which leads on to the next scene.</summary>
    public void OnConnectionLost()
    {
        if (phase.HasStarted) EndAndCreditPlayer(GameResultEnum.NetError);
        else
        {
            war?.CanRejoin = true; // from the menu, to which the player returns
            phase.End();
        }
        controls.StopPlaying();
        exit.ShowConnectionLost(phase.HasStarted);
    }

    /// <summary>Ends the battle because of an error in the map, and stops all updates.</summary>
    public void OnFatalError()
    {
        GameScenes.Pause();
        OnConnectionLost();
    }

    /// <summary>Ends the battle without opening another scene. Does nothing if it is already over.</summary>
    private void EndAndCreditPlayer(GameResultEnum result)
    {
        if (phase.IsOver) return;
        phase.End();
        // Leaving the battle while the game is reconnecting counts as a lost connection, not as quitting.
        var hasLostConnection = result == GameResultEnum.NetError || (result == GameResultEnum.NA && phase.IsReconnecting);
        war?.CanRejoin = hasLostConnection;
        rewards.Settle(hasLostConnection ? GameResultEnum.NetError : result, phase.ElapsedSeconds);
    }
}

/// <summary>Takes the player from a battle to the next scene.</summary>
internal sealed class BattleExit(Component scene, NetworkSession network, BotHostSettings botHost)
{
    private const float ResultsDelaySeconds = 5;

    public void OpenResultsLater() => scene.RunAfter(ResultsDelaySeconds, OpenResults);

    public void OpenResults()
    {
        network.Disconnect();
        GameScenes.LoadResults();
    }

    public void OpenMenu()
    {
        network.Disconnect();
        GameScenes.LoadMenu();
    }

    /// <summary>Shows a window whose button opens the results or, if the battle hadn't started, the menu.</summary>
    public void ShowConnectionLost(bool hasBattleStarted)
    {
        network.Disconnect(); // the menu opens a connection of its own
        WindowManager.HideWindowGameReconnect();
        if (botHost.IsActive) GameScenes.LoadResults(); // a bot host has nobody to press a button
        else if (hasBattleStarted) WindowManager.ShowWindowOnDiconnectGoToGameResults();
        else WindowManager.ShowWindowOnDiconnect();
    }
}
