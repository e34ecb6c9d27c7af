namespace Fenwaith.Game;

/// <summary>Spawns this client's vehicles at their start positions, for everyone in the room.</summary>
internal sealed class VehicleSpawner(GameManager? battle)
{
    /// <summary>Spawns the player's vehicle, and shows its start position until the vehicle arrives.</summary>
    /// <returns>False if the map has no start position, which ends the battle.</returns>
    public bool SpawnOwnVehicle()
    {
        if (FindStartPosition(GameConfig.Player) is not { } startPosition) return false;
        battle?.playerCamera?.ShowStartPosition(startPosition);
        Spawn(GameConfig.Player, startPosition);
        return true;
    }

    public void Spawn(GCPlayer player)
    {
        if (FindStartPosition(player) is { } startPosition) Spawn(player, startPosition);
    }

    public static void Spawn(GCPlayer player, Node startPosition) => Spawn(player, startPosition.Position, startPosition.Rotation);

    /// <returns>The vehicle's root node on this client.</returns>
    public static Node? Spawn(GCPlayer player, Vector3 position, Quaternion rotation)
    {
        var record = VehicleEquipment.CreateRecord(player);
        var templatePath = Tanks.Get(player.TankId).TemplatePath;
        var hitPoints = record.CurrentTankSettings.shieldHP;
        var view = GameNetwork.Client.Instantiate(templatePath, position, rotation, record.Serialize(), record.PlayerId, hitPoints);
        return view?.UserData as Node;
    }

    private Node? FindStartPosition(GCPlayer player)
    {
        var (isTeamA, orderInTeam) = (player.IsTeamA, player.OrderInTeam);
        if (StartPositions.Instance is { } startPositions)
        {
            startPositions.Setup(GameNetwork.GetRoomMapStartPositionsGroup());
            if (startPositions.GetPositionForPlayer(isTeamA, orderInTeam) is { } startPosition) return startPosition;
            Log.Warn($"Trying resolve SPARE start position for {isTeamA}, {orderInTeam}");
            if (startPositions.GetSparePositionForPlayer(isTeamA) is { } sparePosition) return sparePosition;
        }
        Log.Error($"Cannot resolve start position for {isTeamA}, {orderInTeam}");
        battle?.End.OnFatalError();
        return null;
    }
}
