namespace Fenwaith.Game;

/// <summary>Spawns a battle's bots: those that this client has added in the lobby, and those of clients that have left.</summary>
internal sealed class BotSpawner(NetworkSession network, BattlePhase phase, VehicleSpawner spawner)
{
    private const float CheckIntervalSeconds = 3;

    /// <summary>Spawns one bot per frame, so that the map is shown before all of them have been created.</summary>
    public IEnumerator<Wait> SpawnOwnBots()
    {
        foreach (var bot in network.Roster.OwnBots.ToArray())
        {
            if (bot.ID == 0) continue; // it isn't on the starting list
            yield return Wait.ForFrames(1);
            if (network.Room == null) yield break;
            if (!IsInRoom(bot)) spawner.SpawnBot(bot); // another client may have been quicker
        }
    }

    /// <summary>Spawns the bots of clients that have left or don't spawn them in time, for as long as the battle lasts.</summary>
    public IEnumerator<Wait> SpawnAbandonedBots()
    {
        while (true)
        {
            yield return Wait.ForSeconds(CheckIntervalSeconds);
            if (phase.IsReconnecting || network.Roster.StartingList is not { } startingList) continue;
            foreach (var bot in network.Bots.Records.Where(startingList.Has).Select(startingList.GetPlayer))
            {
                if (!MustSpawn(bot) || IsInRoom(bot) || HasArrived(bot)) continue;
                var isOwnBot = network.Roster.OwnBots.Exists(ownBot => ownBot.ID == bot.ID);
                if (!isOwnBot) network.Roster.OwnBots.Add(bot);
                spawner.SpawnBot(bot);
            }
        }
    }

    /// <summary>Whether this client spawns another client's bot, because that client has left or is too slow.</summary>
    private bool MustSpawn(GCPlayer bot)
    {
        if (network.Room is not { } room) return false;
        var duties = new SpawnDuties(room);
        if (!duties.IsSpawnerPresent(bot.ID)) return network.IsMaster;
        return phase.HasStarted && duties.IsSubstitute(bot.ID);
    }

    private bool IsInRoom(GCPlayer bot) => network.GetVehicle(bot.ID).Exists;

    /// <summary>Whether the bot's vehicle exists on this client, even if the room's properties don't contain it yet.</summary>
    private bool HasArrived(GCPlayer bot) =>
        network.Client.Objects.Any(netView => network.SpawnRecords.Read(netView)?.PlayerId == bot.ID);
}
