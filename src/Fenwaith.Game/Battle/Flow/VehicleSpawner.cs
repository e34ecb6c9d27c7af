using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Spawns this client's vehicles at their start positions, for everyone in the room.</summary>
internal sealed class VehicleSpawner(NetworkSession network, PlayerView view, BattleEnd end)
{
    /// <summary>Spawns the player's vehicle, and shows its start position until the vehicle arrives.</summary>
    /// <returns>False if the map has no start position, which ends the battle.</returns>
    public bool SpawnOwnVehicle()
    {
        if (FindStartPosition(network.Roster.Player) is not { } startPosition) return false;
        view.Camera?.ShowStartPosition(startPosition);
        Spawn(network, network.Roster.Player, startPosition.Position, startPosition.Rotation);
        return true;
    }

    public void Spawn(GCPlayer player)
    {
        if (FindStartPosition(player) is { } startPosition) Spawn(network, player, startPosition.Position, startPosition.Rotation);
    }

    public static Node? Spawn(NetworkSession network, GCPlayer player, Vector3 position, Quaternion rotation)
    {
        var record = SpawnRecord.Create(player, network.Roster);
        var templatePath = Tanks.Get(player.TankId).TemplatePath;
        var hitPoints = record.CurrentTankSettings.HitPoints;
        var netView = network.Client.Instantiate(templatePath, position, rotation, record.Serialize(), record.PlayerId, hitPoints);
        return netView?.UserData as Node;
    }

    private Node? FindStartPosition(GCPlayer player)
    {
        var (isTeamA, orderInTeam) = (player.IsTeamA, player.OrderInTeam);
        if (StartPositions.Instance is { } startPositions)
        {
            startPositions.Setup(network.Room?[RoomKeys.StartPositions].Int ?? 0);
            if (startPositions.GetPositionForPlayer(isTeamA, orderInTeam) is { } startPosition) return startPosition;
            Log.Warn($"Trying resolve SPARE start position for {isTeamA}, {orderInTeam}");
            if (startPositions.GetSparePositionForPlayer(isTeamA) is { } sparePosition) return sparePosition;
        }
        Log.Error($"Cannot resolve start position for {isTeamA}, {orderInTeam}");
        end.OnFatalError();
        return null;
    }
}

/// <summary>Spawns a battle's bots: those that this client has added in the lobby, and those of clients that have left.</summary>
internal sealed class BotSpawner(NetworkSession network, BattlePhase phase, VehicleSpawner spawner)
{
    private const float CheckIntervalSeconds = 3;

    /// <summary>Spawns one bot per frame, so that the map is shown before all of them have been created.</summary>
    public IEnumerator<Wait> SpawnOwnBots()
    {
        foreach (var bot in network.Roster.OwnBots.ToArray())
        {
            if (bot.ID == 0) continue;
            yield return Wait.ForFrames(1);
            if (network.Room == null) yield break;
            if (!IsInRoom(bot)) spawner.Spawn(bot); // another client may have been quicker
        }
    }

    /// <summary>Spawns the bots of clients that have left or don't spawn them in time, for as long as the battle lasts.</summary>
    public IEnumerator<Wait> SpawnAbandonedBots()
    {
        while (true)
        {
            yield return Wait.ForSeconds(CheckIntervalSeconds);
            if (phase.IsReconnecting || network.Roster.StartingList is not { } startingList) continue;
            foreach (var bot in network.Bots.Records.Where(startingList.Has).Select(startingList.GetPlayer).Where(MustSpawn))
            {
                if (IsInRoom(bot) || IsSpawned(bot)) continue;
                if (!network.Roster.OwnBots.Exists(ownBot => ownBot.ID == bot.ID)) network.Roster.OwnBots.Add(bot);
                spawner.Spawn(bot);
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
    private bool IsSpawned(GCPlayer bot) =>
        network.Client.Objects.Any(netView => SpawnRecord.Read(netView, network.Roster)?.PlayerId == bot.ID);
}
