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

    /// <returns>The vehicle's root node on this client.</returns>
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
