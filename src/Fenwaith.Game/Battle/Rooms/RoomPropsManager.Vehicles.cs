using Fenwaith.Net;

namespace Fenwaith.Game;

// What happens to vehicles, written by the machine that decides it.
public sealed partial class RoomPropsManager
{
    private const double SecondsBetweenCorrections = 1;

    /// <summary>For each vehicle that this machine brought, once.</summary>
    public void SetRoomCustomPropertiesForMyTank(TankNetDto dto)
    {
        if (GameNetwork.Client.Room == null)
        {
            FWDebug.LogError("SetRoomCustomPropertiesForMyTank - not joined in room");
            return;
        }
        var (id, hp) = (dto.PlayerId, dto.CurrentTankSettings.shieldHP);
        Write(new()
        {
            [Key(id, MyHpKey)] = hp, [Key(id, ActualHpKey)] = hp, [Key(id, HasCapturedEnemyFlagKey)] = 0, [Key(id, HasReturnedYouFlagKey)] = 0,
            [Key(id, IsPlatinumKey)] = dto.IsPlatinum ? Yes : No, [Key(id, ShotsKey)] = 0, [Key(id, HitsKey)] = 0, [Key(id, BurneHit)] = 0, [Key(id, BurnInfo)] = No,
            [Key(id, DamageKey)] = 0, [Key(id, KillsKey)] = 0, [Key(id, SpottedEnemiesKey)] = 0, [Key(id, IsDestroyKey)] = 0, [Key(id, DestroyerKey)] = 0,
            [Key(id, DecapKey)] = 0, [Key(id, CapKey)] = 0, [Key(id, MyCaptureProgressKey)] = 1, [Key(id, EnemyCaptureProgressKey)] = 1,
        });
    }

    /// <summary>Called before the target loses its hit points here.</summary>
    /// <param name="decap">Points for a hit on somebody who was capturing the own base.</param>
    /// <param name="engineHit">1 when the engine was hit and may catch fire.</param>
    public void LocalTankHitTank(VehicleController localTank, VehicleController hittedTank, int shotHP, int decap, int engineHit)
    {
        if (!IsInRoom() || GameManager.Instance is { IsGameOver: true }) return;
        var (shooter, target, hpBefore) = (localTank.PlayerId, hittedTank.PlayerId, hittedTank.CurrentHP);
        var dealt = Math.Min(shotHP, hpBefore);
        var record = GameStats.Instance.GetPlayerStats(shooter);
        Dictionary<string, Value> changes = new() { [Key(shooter, DamageKey)] = record.Damage + dealt, [Key(target, ActualHpKey)] = hpBefore - dealt };
        if (decap > 0) changes[Key(shooter, DecapKey)] = record.DecapturedPoints += decap;
        if (engineHit == 1 && hittedTank.Flammability >= Dice.Whole(1, 101)) changes[Key(target, BurnInfo)] = Yes;
        Write(changes, WhileUndecided());
        if (shotHP < hpBefore) return;
        FWDebug.Log($"{target} {shooter}");
        WriteDestruction(target, shooter);
    }

    public void LocalTankInMagma(VehicleController vehicle, int damage) => WriteHarm(vehicle, MagmaHit, damage);
    public void LocalTankInMine(VehicleController vehicle, int damage) => WriteHarm(vehicle, MineHit, damage);
    public void LocalTankBurning(VehicleController vehicle, int damage) => WriteHarm(vehicle, BurneHit, damage);

    public void StopBurning(VehicleController vehicle)
    {
        if (GameNetwork.Client.Room != null) Write(new() { [Key(vehicle.PlayerId, BurnInfo)] = No });
    }

    public void SaveCapturePoints(int playerId, int points)
    {
        if (GameNetwork.Client.Room != null) Write(new() { [Key(playerId, CapKey)] = points });
    }

    /// <summary>The owner has already applied it. Who comes back later needs what is left of the vehicle.</summary>
    private static void WriteHarm(VehicleController vehicle, string kind, int damage)
    {
        if (!IsInRoom()) return;
        Write(new() { [Key(vehicle.PlayerId, kind)] = damage, [Key(vehicle.PlayerId, ActualHpKey)] = vehicle.CurrentHP });
        if (vehicle.CurrentHP <= 0) WriteDestruction(vehicle.PlayerId, destroyer: 0);
    }

    /// <summary>
    /// Whoever hits a vehicle writes what is left of it. Two who do so at the same moment don't know of each other; the machine that
    /// simulates the vehicle does.
    /// </summary>
    private static IEnumerator<Wait> CorrectHitPoints()
    {
        while (true)
        {
            yield return Wait.Seconds(SecondsBetweenCorrections);
            if (GameNetwork.Client.Room is not { } room || GameManager.Instance is not { } battle) continue;
            foreach (var vehicle in battle.GetAllTankControllers())
                if (vehicle.IsLocal && room[Key(vehicle.PlayerId, ActualHpKey)] is { Kind: ValueKind.Int } told && told.Int != vehicle.CurrentHP) Write(new() { [Key(vehicle.PlayerId, ActualHpKey)] = vehicle.CurrentHP });
        }
    }

    /// <summary>Of several who tell it, the first one counts.</summary>
    internal static void WriteDestruction(int target, int destroyer) =>
        Write(new() { [Key(target, IsDestroyKey)] = 1, [Key(target, DestroyerKey)] = destroyer }, new() { [Key(target, IsDestroyKey)] = 0 });

    private static bool IsInRoom()
    {
        if (GameNetwork.Client.Room != null) return true;
        FWDebug.Log("SetRoomCustomPropertiesLocalTankHitTank - not joined in room");
        return false;
    }

    private static void Write(Dictionary<string, Value> changes, Dictionary<string, Value>? expected = null) => GameNetwork.Client.Write(changes, expected);
}
