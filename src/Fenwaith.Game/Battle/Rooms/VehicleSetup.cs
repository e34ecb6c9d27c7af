using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>What a vehicle is to this client when it arrives in the battle.</summary>
internal enum VehicleRole
{
    /// <summary>Another player's vehicle, or a bot that another client drives.</summary>
    Remote,

    /// <summary>A bot that this client drives.</summary>
    Bot,

    /// <summary>The player's own vehicle, which this client has just spawned.</summary>
    Own,

    /// <summary>The player's own vehicle, which the room has sent again after a reconnect.</summary>
    OwnAfterReconnect,
}

/// <summary>Sets up a vehicle that has just arrived on this client, from the data that its owner has sent and the state of the room.</summary>
internal sealed class VehicleSetup(GameManager battle, NetView view, VehicleController vehicle, TankNetDto record)
{
    public VehicleRole Role { get; } = GetRole(battle, view, record.PlayerId);
    public bool IsMine => Role is VehicleRole.Own or VehicleRole.OwnAfterReconnect;

    private VehicleProperties RoomVehicle => GameNetwork.GetVehicleProperties(record.PlayerId);

    /// <summary>
    /// Any client could claim the player's id and name, but the server knows who spawned each vehicle. After a reconnect, the player's
    /// vehicles still exist in the room.
    /// </summary>
    private static VehicleRole GetRole(GameManager battle, NetView view, int playerId)
    {
        if (playerId != 0 && playerId == GameConfig.Player.ID)
        {
            if (battle.Reconnection.IsActive && (view.IsLocallyOwned || view.IsLocallyCreated)) return VehicleRole.OwnAfterReconnect;
            return view.IsLocallyOwned ? VehicleRole.Own : VehicleRole.Remote;
        }
        var isOwnBot = view.IsLocallyCreated && GameConfig.AiPlayers.Exists(bot => bot.ID == playerId);
        return view.IsLocallyOwned || isOwnBot ? VehicleRole.Bot : VehicleRole.Remote;
    }

    /// <summary>Puts the vehicle into the battle as everyone else sees it.</summary>
    public void JoinBattle(TankNetwork network, VehicleUpdates updates, WreckPlacement wreckPlacement)
    {
        ApplyIdentity();
        PlaceOnMap();
        updates.SetPose(vehicle.Node.Position, vehicle.Node.Rotation);
        network.Setup(IsMine);
        Equip();
        ApplyRoomDamage(wreckPlacement);
        battle.OnTankJoinedTheGame(vehicle);
    }

    private void ApplyIdentity()
    {
        var nick = IsMine ? record.NickName : BadWords.ReplaceBadWordsWithGoodOnes(record.NickName);
        vehicle.NickName = UserManager.MakeNickNameValid(nick);
        vehicle.PlayerId = record.PlayerId;
        vehicle.isTeamA = record.IsTeamA;
        vehicle.IsPlatinum = record.IsPlatinum;
        vehicle.IsBot = GameConfig.startingList is { } startingList && GameNetwork.Bots.IsBot(record.PlayerId, startingList);
    }

    /// <summary>Moves the vehicle to where it was last seen, or to the centre of the map if nobody could reach its position.</summary>
    private void PlaceOnMap()
    {
        battle.LastKnownStates.RestorePosition(vehicle);
        if (PositionValidator.IsOnMap(vehicle.Node.Position) || Terrain.Active is not { } terrain) return;
        var centre = new Vector3(terrain.Width / 2, 0, terrain.Length / 2);
        vehicle.Node.Place(centre with { Y = terrain.HeightAt(centre) }, Quaternion.Identity);
    }

    private void Equip()
    {
        SpawnRecord.GetLoadout(record).Equip(vehicle, isBot: Role == VehicleRole.Bot);
        battle.LastKnownStates.RestoreRockets(vehicle);
        if (view.IsLocallyOwned && Role != VehicleRole.OwnAfterReconnect) RoomVehicle.Initialize(record.IsPlatinum);
    }

    /// <summary>Applies the damage, destruction and fire stored in the room, because the battle may have started long ago.</summary>
    private void ApplyRoomDamage(WreckPlacement wreckPlacement)
    {
        switch (RoomVehicle.HitPoints)
        {
            case > 0 and var hitPoints: vehicle.CurrentHP = hitPoints; break;
            case 0:
                vehicle.Explode();
                wreckPlacement.PlaceAtOnce();
                break;
        }
        if (RoomVehicle.IsBurning) battle.LastKnownStates.RestoreFire(vehicle);
    }
}
