namespace Fenwaith.Game;

/// <summary>What a vehicle is to this client when it arrives in the battle.</summary>
internal enum VehicleRole
{
    Remote, // another player's vehicle, or a bot that another client drives
    LocalBot, // a bot that this client drives
    Own, // the player's vehicle, which this client has just spawned
    OwnAfterReconnect, // the player's vehicle, which the room has sent again
}

/// <summary>Sets up a vehicle that has just arrived, from the data that its owner has sent and the state of the room.</summary>
/// <param name="record">The data that the vehicle's owner has sent.</param>
internal sealed class VehicleSetup(
    NetworkSession network, VehicleUpdates updates, TankNetDto record, VehicleRole role, LastKnownStates lastKnownStates)
{
    private readonly VehicleController _vehicle = updates.Vehicle;

    public bool IsMine => role is VehicleRole.Own or VehicleRole.OwnAfterReconnect;

    private VehicleProperties RoomVehicle => network.GetVehicle(record.PlayerId);

    /// <summary>Determines a vehicle's role. Only the server can tell who created and owns it: other clients may claim any id.</summary>
    public static VehicleRole GetRole(NetView view, int claimedPlayerId, BattleRoster roster, bool isReconnecting)
    {
        var claimsToBeOwn = claimedPlayerId != 0 && claimedPlayerId == roster.Player.ID;
        if (!claimsToBeOwn)
        {
            var isOwnBot = view.IsLocallyCreated && roster.OwnBots.Exists(bot => bot.ID == claimedPlayerId);
            return view.IsLocallyOwned || isOwnBot ? VehicleRole.LocalBot : VehicleRole.Remote;
        }
        // After a reconnect, another client may still own the player's vehicle.
        if (isReconnecting && (view.IsLocallyOwned || view.IsLocallyCreated)) return VehicleRole.OwnAfterReconnect;
        return view.IsLocallyOwned ? VehicleRole.Own : VehicleRole.Remote;
    }

    public void SetUp(WreckPlacement wreckPlacement)
    {
        ApplyIdentity();
        PlaceOnMap();
        updates.Motion.SetLastPose(_vehicle.Node.Position, _vehicle.Node.Rotation);
        _vehicle.SetOwnership(IsMine);
        _vehicle.Node.Name += updates.View.Id.ToString(CultureInfo.InvariantCulture); // makes the name unique

        record.Loadout.Equip(_vehicle, isBot: role == VehicleRole.LocalBot);
        lastKnownStates.RestoreRockets(_vehicle);

        var mustInitialize = updates.View.IsLocallyOwned && role != VehicleRole.OwnAfterReconnect;
        if (mustInitialize) RoomVehicle.Initialize(record.IsPlatinum);
        ApplyRoomDamage(wreckPlacement); // last, because equipping a vehicle repairs it
    }

    private void ApplyIdentity()
    {
        var nick = IsMine ? record.NickName : BadWords.ReplaceBadWordsWithGoodOnes(record.NickName);
        _vehicle.NickName = UserManager.MakeNickNameValid(nick);
        _vehicle.PlayerId = record.PlayerId;
        _vehicle.Owner.IsTeamA = record.IsTeamA;
        _vehicle.IsPlatinum = record.IsPlatinum;
        _vehicle.IsBot = network.Roster.StartingList is { } startingList && network.Bots.IsBot(record.PlayerId, startingList);
    }

    /// <summary>Moves the vehicle to where it was last seen, or to the centre of the map if nobody could reach its position.</summary>
    private void PlaceOnMap()
    {
        lastKnownStates.RestorePosition(_vehicle);
        if (MapLimits.IsOnMap(_vehicle.Node.Position) || Terrain.Active is not { } terrain) return;
        var centre = new Vector3(terrain.Width / 2, 0, terrain.Length / 2);
        _vehicle.Node.Place(centre with { Y = terrain.HeightAt(centre) }, Quaternion.Identity);
    }

    /// <summary>Applies the damage, destruction and fire stored in the room, because the battle may have started long ago.</summary>
    private void ApplyRoomDamage(WreckPlacement wreckPlacement)
    {
        var roomHitPoints = RoomVehicle.HitPoints; // null if the room doesn't know the vehicle yet
        if (roomHitPoints == 0)
        {
            _vehicle.Explode();
            wreckPlacement.PlaceAtOnce();
        }
        else if (roomHitPoints > 0) _vehicle.Health.SetAfterHit(roomHitPoints.Value);
        if (RoomVehicle.IsBurning) lastKnownStates.ContinueFire(_vehicle);
    }
}
