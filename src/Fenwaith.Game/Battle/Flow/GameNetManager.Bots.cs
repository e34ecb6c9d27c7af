namespace Fenwaith.Game;

// Bots are spawned by the client that added them in the lobby or, if that client left too early, by the room's master client.
public sealed partial class GameNetManager
{
    private const float CheckIntervalSeconds = 3;

    /// <summary>Spawns one bot per frame, so that the map is shown before all of them have been created.</summary>
    private IEnumerator<Wait> SpawnBots()
    {
        foreach (var bot in GameConfig.AiPlayers.ToArray())
        {
            if (bot.ID == 0) continue;
            yield return Wait.ForFrames(1);
            if (GameNetwork.Client.Room == null) yield break;
            if (RoomPropsManager.IsVehicleInRoom(bot.ID)) continue; // another client spawned this bot while the map was loading here
            CreateNetTank(bot, ResolveStartPos(bot.IsTeamA, bot.OrderInTeam));
        }
    }

    private IEnumerator<Wait> SpawnAbandonedBots()
    {
        while (true)
        {
            yield return Wait.ForSeconds(CheckIntervalSeconds);
            if (IsReconnecting || GameConfig.startingList is not { } startingList) continue;
            foreach (var bot in GameNetwork.LobbyAiPlayers.Where(startingList.Has).Select(startingList.GetPlayer).Where(MustSpawn))
            {
                if (RoomPropsManager.IsVehicleInRoom(bot.ID) || IsSpawned(bot)) continue;
                if (!GameConfig.AiPlayers.Exists(ownBot => ownBot.ID == bot.ID)) GameConfig.AiPlayers.Add(bot);
                CreateNetTank(bot, ResolveStartPos(bot.IsTeamA, bot.OrderInTeam));
            }
        }
    }

    /// <summary>
    /// Whether this client has to spawn another client's bot, because the other client has left or hasn't spawned the bot by the start of
    /// the battle.
    /// </summary>
    private bool MustSpawn(GCPlayer bot)
    {
        if (!GameNetwork.IsSpawnerInRoom(bot.ID)) return GameNetwork.IsMaster;
        return gameManager is { IsGameStarted: true } && GameNetwork.IsSubstituteSpawner(bot.ID);
    }

    private static bool IsSpawned(GCPlayer bot) =>
        GameNetwork.Client.Objects.Any(netView => TankNetwork.ReadRecord(netView)?.PlayerId == bot.ID);
}
