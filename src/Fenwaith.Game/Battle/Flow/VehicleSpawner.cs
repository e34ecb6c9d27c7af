namespace Fenwaith.Game;

/// <summary>Spawns this client's vehicles at their start positions, for everyone in the room.</summary>
internal sealed class VehicleSpawner(NetworkSession network, PlayerView view, BattleEnd end)
{
    /// <summary>Spawns the player's vehicle, and shows its start position until the vehicle arrives.</summary>
    /// <returns>False if the map has no start position, which ends the battle.</returns>
    public bool SpawnOwnVehicle()
    {
        var startPosition = FindStartPosition(network.Roster.Player);
        if (startPosition != null) view.Camera?.ShowStartPosition(startPosition);
        return SpawnOrEndBattle(network.Roster.Player, startPosition);
    }

    public void SpawnBot(GCPlayer bot) => SpawnOrEndBattle(bot, FindStartPosition(bot));

    private bool SpawnOrEndBattle(GCPlayer player, Node? startPosition)
    {
        if (startPosition == null)
        {
            end.OnFatalError();
            return false;
        }
        Spawn(network, player, startPosition.Position, startPosition.Rotation);
        return true;
    }

    public static Node? Spawn(NetworkSession network, GCPlayer player, Vector3 position, Quaternion rotation)
    {
        var record = network.SpawnRecords.Create(player);
        var templatePath = Tanks.Get(player.TankId).TemplatePath;
        var hitPoints = record.CurrentTankSettings.HitPoints;
        var netView = network.Client.Instantiate(templatePath, position, rotation, record.Serialize(), record.PlayerId, hitPoints);
        return netView?.UserData as Node;
    }

    private Node? FindStartPosition(GCPlayer player)
    {
        var groupIndex = network.Room?[RoomKeys.StartPositions].Int ?? 0;
        var startPosition = StartPositions.Instance?.Find(groupIndex, player.IsTeamA, player.OrderInTeam);
        if (startPosition == null)
            Log.Error($"Cannot resolve start position for {player.IsTeamA}, {player.OrderInTeam}");
        return startPosition;
    }
}
