using Fenwaith.Net;

namespace Fenwaith.Game;

// The state of each vehicle. The server calculates hit points after hits and fires, so that they are the same for everyone.
public sealed partial class RoomPropsManager
{
    /// <summary>Writes the initial properties of a vehicle that this client has spawned.</summary>
    public void SetRoomCustomPropertiesForMyTank(TankNetDto dto)
    {
        if (GameNetwork.Client.Room == null)
        {
            Log.Error("SetRoomCustomPropertiesForMyTank - not joined in room");
            return;
        }
        var playerId = dto.PlayerId;
        Write(new()
        {
            [Key(playerId, RoomKeys.HasWonByFlagKey)] = 0, [Key(playerId, RoomKeys.HasReturnedFlagKey)] = 0,
            [Key(playerId, RoomKeys.IsPremiumKey)] = dto.IsPlatinum ? RoomKeys.Yes : RoomKeys.No,
            [Key(playerId, RoomKeys.Shots)] = 0, [Key(playerId, RoomKeys.Hits)] = 0, [Key(playerId, RoomKeys.Kills)] = 0,
            [Key(playerId, RoomKeys.Spotted)] = 0,
            [Key(playerId, RoomKeys.FireDamage)] = 0, [Key(playerId, RoomKeys.IsBurningKey)] = RoomKeys.No,
            [Key(playerId, RoomKeys.DefencePoints)] = 0, [Key(playerId, RoomKeys.CapturePoints)] = 0,
            [Key(playerId, RoomKeys.OwnBase)] = 1, [Key(playerId, RoomKeys.EnemyBase)] = 1,
        });
    }

    /// <summary>
    /// Writes the effects of a hit other than damage, such as fire. Called after the hit has been sent to the other clients.
    /// </summary>
    /// <param name="defencePoints">Points for hitting an enemy who was capturing the shooter's base.</param>
    /// <param name="engineHit">1 if the engine was hit and may catch fire, otherwise 0.</param>
    public void LocalTankHitTank(VehicleController localVehicle, VehicleController hitVehicle, int defencePoints, int engineHit)
    {
        if (!IsInRoom() || GameManager.Instance is { IsGameOver: true }) return;
        Dictionary<string, Value> changes = [];
        if (defencePoints > 0)
        {
            var defender = GameStats.Instance.GetPlayerStats(localVehicle.PlayerId);
            defender.DecapturedPoints += defencePoints;
            changes[Key(localVehicle.PlayerId, RoomKeys.DefencePoints)] = defender.DecapturedPoints;
        }
        var catchesFire = engineHit == 1 && hitVehicle.Stats.FireChance >= Dice.NextInteger(1, 101);
        if (catchesFire) changes[Key(hitVehicle.PlayerId, RoomKeys.IsBurningKey)] = RoomKeys.Yes;
        if (changes.Count > 0) Write(changes);
        LogEvent(localVehicle, hitVehicle.NickName, type: 0, $"{hitVehicle.CurrentHP} left {string.Join(' ', changes)}");
    }

    public void LocalTankInMagma(VehicleController vehicle, int damage) => WriteDamage(vehicle, RoomKeys.MagmaDamage, damage);
    public void LocalTankInMine(VehicleController vehicle, int damage) => WriteDamage(vehicle, RoomKeys.MineDamage, damage);
    public void LocalTankBurning(VehicleController vehicle, int damage) => WriteDamage(vehicle, RoomKeys.FireDamage, damage);

    public void StopBurning(VehicleController vehicle)
    {
        if (GameNetwork.Client.Room != null) Write(new() { [Key(vehicle.PlayerId, RoomKeys.IsBurningKey)] = RoomKeys.No });
    }

    public void SaveCapturePoints(int playerId, int points)
    {
        if (GameNetwork.Client.Room != null) Write(new() { [Key(playerId, RoomKeys.CapturePoints)] = points });
    }

    /// <summary>Reports where a wreck has come to rest. The server only accepts the first report.</summary>
    /// <returns>False until the room has recorded that the vehicle is destroyed.</returns>
    internal static bool ReportWreckPose(int playerId, Node wreck)
    {
        var key = Key(playerId, RoomKeys.WreckPosition);
        if (GetStoredValue(playerId, RoomKeys.IsDestroyedKey, defaultValue: 0) != 1) return false;
        var position = wreck.Position;
        var angles = wreck.Angles;
        var poseText = string.Create(CultureInfo.InvariantCulture,
            $"{position.X:f2} {position.Y:f2} {position.Z:f2} {angles.X:f1} {angles.Y:f1} {angles.Z:f1}");
        Write(new() { [key] = poseText }, expected: new() { [key] = "" });
        return true;
    }

    /// <summary>Whether a vehicle that is missing on this client is alive in the room, or its player is still loading the map.</summary>
    internal static bool IsVehicleExpected(int playerId)
    {
        if (GameNetwork.Client.Room is not { } room) return false;
        var destroyedValue = room[Key(playerId, RoomKeys.IsDestroyedKey)];
        return destroyedValue.Kind == ValueKind.Int ? destroyedValue.Int == 0 : GameNetwork.Bots.IsSpawnerPresent(playerId);
    }

    /// <summary>Whether the vehicle has been spawned, even if it hasn't arrived on this client yet.</summary>
    internal static bool IsVehicleInRoom(int playerId) =>
        GameNetwork.Client.Room is { } room && room[Key(playerId, RoomKeys.IsDestroyedKey)].Kind != ValueKind.None;

    /// <returns>The vehicle's hit points. -1 if the room doesn't know the vehicle yet.</returns>
    public int GetHPTankFromRoomProp(int playerId)
    {
        if (GetStoredValue(playerId, RoomKeys.IsDestroyedKey, defaultValue: 0) == 1) return 0;
        return GetStoredValue(playerId, RoomKeys.HitPoints, defaultValue: -1);
    }

    /// <returns>Id of the player who destroyed the vehicle. 0 if nobody gets the kill. Null until the room has recorded the
    /// destruction.</returns>
    internal static int? GetDestroyerId(int playerId) => GetStoredValue(playerId, RoomKeys.IsDestroyedKey, defaultValue: 0) == 1
        ? GetStoredValue(playerId, RoomKeys.Destroyer, defaultValue: 0)
        : null;

    /// <summary>
    /// Whether the vehicle is on fire according to the room. The fire may have started before the vehicle arrived on this client.
    /// </summary>
    public bool IsBurning(int playerId) => GameNetwork.Client.Room?[Key(playerId, RoomKeys.IsBurningKey)].Text == RoomKeys.Yes;

    /// <summary>Where a wreck has come to rest. Null while it is still moving.</summary>
    internal static (Vector3 Position, Quaternion Rotation)? GetWreckPose(int playerId)
    {
        if (GameNetwork.Client.Room?[Key(playerId, RoomKeys.WreckPosition)].Text is not { Length: > 0 } poseText) return null;
        var fields = new FieldReader(poseText, " ");
        var position = new Vector3(fields.ReadFloat(), fields.ReadFloat(), fields.ReadFloat());
        var angles = new Vector3(fields.ReadFloat(), fields.ReadFloat(), fields.ReadFloat());
        return fields.HasFailed ? null : (position, Rotations.FromAngles(angles));
    }

    /// <summary>Reports damage from magma, mines or fire, which the vehicle's owner has already applied.</summary>
    private static void WriteDamage(VehicleController vehicle, string damageKey, int damage)
    {
        if (IsInRoom()) Write(new() { [Key(vehicle.PlayerId, damageKey)] = damage });
    }

    private static bool IsInRoom()
    {
        if (GameNetwork.Client.Room != null) return true;
        Log.Info("SetRoomCustomPropertiesLocalTankHitTank - not joined in room");
        return false;
    }

    private static void Write(Dictionary<string, Value> changes, Dictionary<string, Value>? expected = null) =>
        GameNetwork.Client.Write(changes, expected);

    private static int GetStoredValue(int playerId, string keySuffix, int defaultValue) =>
        GameNetwork.Client.Room?[Key(playerId, keySuffix)] is { Kind: ValueKind.Int } value ? value.Int : defaultValue;
}
