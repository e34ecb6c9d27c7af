namespace Fenwaith.Game;

/// <summary>
/// Applies changes to the room's properties, which contain the state of the battle. The client responsible for a value writes it, within
/// the limits set by RoomKeyRules. A client that reconnects receives the whole state again.
/// </summary>
public sealed partial class RoomPropsManager : Component, IRegistered
{
    /// <summary>The properties of the current battle's room. Null outside battles.</summary>
    public static RoomPropsManager? Instance => Registry<RoomPropsManager>.NewestComponent;

    /// <summary>Applies changes to the room's properties, including those that this client has written.</summary>
    public void NetworkCustomRoomPropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        BreakableList.Instance?.ApplyRoomChanges(changes);
        Registry<MineList>.NewestComponent?.ApplyRoomChanges(changes);
        CtfManager.Instance?.ApplyRoomChanges(changes);
        if (GameManager.Instance is not { } battle) return;
        if (changes.TryGetValue(RoomKeys.Result, out var result)) battle.Result.Accept((RoomGameResultEnum)result.Int);
        foreach (var vehicle in battle.Vehicles.All) ApplyVehicleChanges(vehicle, changes, battle.Damage);
    }

    private static void ApplyVehicleChanges(
        VehicleController vehicle, IReadOnlyDictionary<string, Value> changes, BattleDamage damage)
    {
        if (!vehicle.IsLocal)
        {
            ApplyHazard(RoomKeys.MagmaDamage, DamageKind.Magma);
            ApplyHazard(RoomKeys.MineDamage, DamageKind.Mine);
            ApplyHazard(RoomKeys.FireDamage, DamageKind.Fire);
        }
        var fireState = GetValue(RoomKeys.IsBurningKey).Text;
        if (fireState == RoomKeys.Yes) vehicle.EngineFire.Start();
        else if (fireState == RoomKeys.No) vehicle.EngineFire.OnEndReported();
        // This client may have missed a hit while it was disconnected. The missing damage is applied like that of a fire, so that the
        // vehicle also smokes.
        var hitPoints = GetValue(RoomKeys.HitPoints).Int;
        var missingDamage = vehicle.Health.Current - hitPoints;
        if (hitPoints > 0 && missingDamage > 0) vehicle.Health.TakeHazardDamage(missingDamage);
        if (!vehicle.IsDestroyed && GetValue(RoomKeys.IsDestroyedKey).Int == 1) vehicle.Explode();

        void ApplyHazard(string keySuffix, DamageKind kind)
        {
            var lostHitPoints = GetValue(keySuffix).Int;
            if (lostHitPoints > 0) damage.HitByHazard(vehicle, lostHitPoints, kind);
        }

        Value GetValue(string keySuffix) => changes.GetValueOrDefault(VehicleProperties.GetKey(vehicle.PlayerId, keySuffix));
    }
}
