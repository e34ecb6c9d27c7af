namespace Fenwaith.Game;

/// <summary>
/// What a bot host does in a battle besides driving its bots: it shows one of them, and leaves when they aren't needed, so that it can help
/// other players. Does nothing on a player's client.
/// </summary>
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

    private readonly BotHostSettings _settings = BotHostSettings.Current;

    private bool IsNeeded => battle.HasPlayers && !battle.Vehicles.AreAllBotsDestroyed();

    /// <summary>Gives the battle time to start, and leaves if it doesn't.</summary>
    public void LeaveUnlessStarted()
    {
        if (!_settings.IsActive) return;
        battle.RunAfter(StartCountdown.Seconds + GiveUpDelay, () =>
        {
            if (!battle.IsGameStarted) battle.End.Cancel();
        });
    }

    public void OnVehicleJoined()
    {
        if (_settings.IsActive && battle.playerCamera is { Target: null }) battle.View.WatchBot();
    }

    public void OnBattleStarted()
    {
        if (!_settings.IsActive) return;
        battle.View.WatchBot();
        LeaveWhenIdle();
    }

    /// <summary>Leaves soon if all bots are destroyed, or later if no player returns.</summary>
    public void LeaveWhenIdle()
    {
        if (!_settings.IsActive || !battle.IsGameStarted || IsNeeded) return;
        battle.RunAfter(battle.Vehicles.AreAllBotsDestroyed() ? QuitDelay : EmptyRoomQuitDelay, () =>
        {
            if (!IsNeeded) Quit();
        });
    }

    public void Quit()
    {
        Log.Info($"AI - {(battle.Vehicles.AreAllBotsDestroyed() ? "all bots destroyed" : "No more human players")}, quitting the game.");
        battle.End.Leave();
    }
}
