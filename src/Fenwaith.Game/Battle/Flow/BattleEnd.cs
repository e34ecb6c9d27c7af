namespace Fenwaith.Game;

/// <summary>
/// Ends the battle on this client, with a method for each reason. Once the battle has started, any end leads to the results and rewards.
/// Before the start, it leads back to the menu, except on a bot host, which always goes on to the results.
/// </summary>
/// <param name="war">The clan war to which the battle belongs, if any.</param>
internal sealed class BattleEnd(
    BattleExit exit, BattlePhase phase, BattleVehicles vehicles, GameScore score, BattleRewards rewards, PlayerControls controls,
    BotHostSettings botHost, ClanWarBattle? war)
{
    /// <summary>Stands for the result if the player leaves before the battle is decided, or if it is cancelled.</summary>
    private const GameResultEnum NoResult = GameResultEnum.NA;

    public bool HasPlayerLeft { get; private set; }

    /// <summary>Called when the battle is decided or cancelled. All vehicles cease fire until it ends.</summary>
    public void OnDecided(GameResultEnum result)
    {
        rewards.OnDecided(result);
        foreach (var vehicle in vehicles.All) vehicle.Weapons.StopFire();
    }

    /// <summary>Ends the battle and opens the results: after a few seconds or, if there is no result to announce, at once.</summary>
    public void Finish(GameResultEnum result)
    {
        if (phase.IsOver) return;
        EndAndCreditPlayer(result);
        controls.StopPlaying();
        score.Update(vehicles.All);
        foreach (var listener in IBattleListener.All) listener.OnBattleEnded(result);
        if (result == NoResult) exit.OpenResults();
        else exit.OpenResultsLater();
    }

    /// <summary>Ends a battle that hasn't started in time. Only bot hosts do this.</summary>
    public void CancelUnstarted()
    {
        if (phase.IsOver) return;
        OnDecided(NoResult);
        Finish(NoResult);
    }

    /// <summary>Called when the player or a bot host leaves the battle. Only the first call has an effect.</summary>
    public void Leave()
    {
        if (HasPlayerLeft) return;
        HasPlayerLeft = true;
        if (phase.IsOver) return;
        if (phase.HasStarted || botHost.IsActive)
        {
            Finish(NoResult);
            return;
        }
        phase.End();
        exit.OpenMenu();
    }

    /// <summary>Called when the player closes the game. During a battle, that counts as leaving it, with the same rewards.</summary>
    public void OnGameClosing()
    {
        if (phase.HasStarted) EndAndCreditPlayer(NoResult);
    }

    /// <summary>Called when the player stops waiting for the connection. Opens the results without a delay.</summary>
    public void OnReconnectCancelled()
    {
        OnReconnectFailed();
        // Otherwise, the results would only open after a delay.
        if (phase.HasStarted) exit.OpenResults();
    }

    /// <summary>Called when reconnecting has failed. The player sees that in the window with the attempts.</summary>
    public void OnReconnectFailed()
    {
        if (phase.HasStarted) Finish(GameResultEnum.NetError);
        else EndWithoutReconnecting();
    }

    /// <summary>Ends the battle without trying to reconnect, and tells the player in a window, which leads on to the next scene.</summary>
    public void EndWithoutReconnecting()
    {
        if (phase.HasStarted) EndAndCreditPlayer(GameResultEnum.NetError);
        else
        {
            war?.CanRejoin = true; // the player returns to the menu, and can join the war again from there
            phase.End();
        }
        controls.StopPlaying();
        exit.ShowConnectionLost(phase.HasStarted);
    }

    public void OnFatalError()
    {
        GameScenes.Pause();
        EndWithoutReconnecting();
    }

    /// <summary>Ends the battle without opening another scene. Does nothing if it is already over.</summary>
    private void EndAndCreditPlayer(GameResultEnum result)
    {
        if (phase.IsOver) return;
        phase.End();
        // Leaving the battle while the game is reconnecting counts as a lost connection, not as quitting.
        var hasLostConnection = result == GameResultEnum.NetError || (result == NoResult && phase.IsReconnecting);
        war?.CanRejoin = hasLostConnection;
        rewards.Settle(hasLostConnection ? GameResultEnum.NetError : result, phase.ElapsedSeconds);
    }
}
