namespace Fenwaith.Game;

/// <summary>Makes a bot host leave a battle in which its bots aren't needed, so that it can help other players.</summary>
internal sealed class BotHostDuty(GameManager battle)
{
    /// <summary>If the battle hasn't started this many seconds after the countdown should have ended, the host leaves.</summary>
    private const float GiveUpDelay = 35;

    /// <summary>Seconds until the host leaves the battle after all its bots have been destroyed.</summary>
    private const float QuitDelay = 1;

    /// <summary>
    /// Seconds until the host leaves a battle without players. It waits for a while because the last player may only have lost the
    /// connection.
    /// </summary>
    private const float EmptyRoomQuitDelay = 30;

    /// <summary>Gives the battle time to start, and leaves if it doesn't.</summary>
    public void LeaveUnlessStarted() => battle.RunAfter(StartCountdown.Seconds + GiveUpDelay, () =>
    {
        if (!battle.IsGameStarted) battle.End.Cancel();
    });

    /// <summary>Leaves soon if all bots are destroyed, or later if no player returns.</summary>
    public void LeaveWhenIdle(GameNetManager? netManager)
    {
        if (!battle.IsGameStarted || IsNeeded(netManager)) return;
        battle.RunAfter(battle.Vehicles.AreAllBotsDestroyed() ? QuitDelay : EmptyRoomQuitDelay, () =>
        {
            if (!IsNeeded(netManager)) Quit();
        });
    }

    private bool IsNeeded(GameNetManager? netManager) =>
        netManager is { IsAnyHumanPlayerInGame: true } && !battle.Vehicles.AreAllBotsDestroyed();

    public void Quit()
    {
        Log.Info($"AI - {(battle.Vehicles.AreAllBotsDestroyed() ? "all bots destroyed" : "No more human players")}, quitting the game.");
        battle.End.Leave();
    }
}
