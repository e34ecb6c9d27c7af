namespace Fenwaith.Game;

// The shooter's client determines the damage of a hit. Damage from fire, magma and mines is determined by the client that simulates the
// vehicle. Both notify the other clients.
public sealed partial class GameManager
{
    /// <summary>Seconds to wait for the room to report who destroyed a vehicle. No report arrives while the connection is lost.</summary>
    private const double MaxKillReportSeconds = 2;

    /// <summary>Reports damage from fire, mines or magma to the other clients in the room.</summary>
    private delegate void DamageReporter(RoomPropsManager room, VehicleController vehicle, int damage);

    /// <summary>Applies a hit by a vehicle that this client simulates, and notifies the other clients.</summary>
    /// <returns>Whether the target is destroyed.</returns>
    public bool LocalTankHitTank(VehicleController localVehicle, VehicleController hitVehicle, int hitDamage, bool isEngineHit)
    {
        if (localVehicle.isTeamA == hitVehicle.isTeamA || hitVehicle.IsDestroyed) return false;
        // Round up or down at random, so that armour that absorbs less than one hit point per shot still helps on average.
        var damage = Dice.RoundRandomly(hitDamage * (100 - hitVehicle.HitAbsorption) / 100f);
        hitVehicle.HitShield();
        localVehicle.HitEnemies++;
        if (GameNetwork.IsOfflineGame)
        {
            if (isEngineHit && Dice.NextInteger(1, 101) <= hitVehicle.Flammability) hitVehicle.StartBurnVehicle();
        }
        else
        {
            if (hitVehicle.tankNetwork is { } target) localVehicle.tankNetwork?.SendEventEnemyTankIsHit(target.NetId, damage);
            var isTakingBase = CtfManager.Instance?.IsCapturingBase(hitVehicle) == true;
            RoomPropsManager.Instance?.LocalTankHitTank(localVehicle, hitVehicle, isTakingBase ? 1 : 0, isEngineHit ? 1 : 0);
        }
        return HitTankByHP(hitVehicle.Node, damage, localVehicle.Node);
    }

    /// <summary>Applies a hit. The shooter's client has already determined the damage.</summary>
    /// <returns>Whether the target is destroyed.</returns>
    public bool HitTankByHP(Node targetNode, int hitDamage, Node shooterNode)
    {
        if (GetTankControllerkByTransform(targetNode) is not { } target) return false;
        if (target.IsDestroyed) return true;
        target.ActivateForceField();
        target.HitShield();
        var shooter = GetTankControllerkByTransform(shooterNode);
        var isTeammate = !GameNetwork.IsOfflineGame && shooter?.isTeamA == target.isTeamA;
        var lostHP = isTeammate ? 0 : Math.Clamp(hitDamage, 0, target.CurrentHP);
        if (lostHP > 0)
        {
            target.CurrentHP -= lostHP;
            if (shooter != null) target.aiController?.HitMe(shooter);
        }
        if (!IsGameOver && shooter != null) GameStats.Instance.PlayerHitEnemy(shooter.PlayerId, lostHP);
        BattleEvents.NotifyVehicleDamaged(new(target, lostHP, DamageKind.Shot, shooter));
        if (target.IsDestroyed) DestroyTank(targetNode, target, shooterNode);
        return target.IsDestroyed;
    }

    public void DestroyTank(Node vehicleNode, VehicleController enemyTankController, Node? shooterNode) =>
        enemyTankController.DestroyTank(vehicleNode, enemyTankController, shooterNode);

    public bool HitTankByMagma(VehicleController tankController, int hitDamage) =>
        ApplyDamage(tankController, hitDamage, DamageKind.Magma, static (room, vehicle, damage) => room.LocalTankInMagma(vehicle, damage));

    public bool HitTankByMine(VehicleController tankController, int hitDamage) =>
        ApplyDamage(tankController, hitDamage, DamageKind.Mine, static (room, vehicle, damage) => room.LocalTankInMine(vehicle, damage));

    public bool TankBurning(VehicleController tankController, int hitDamage) =>
        ApplyDamage(tankController, hitDamage, DamageKind.Fire, static (room, vehicle, damage) => room.LocalTankBurning(vehicle, damage));

    /// <summary>Extinguishes a burning vehicle on all clients.</summary>
    public void StopBurning(VehicleController tankController)
    {
        if (GameNetwork.IsOfflineGame) tankController.StopBurnVehicle();
        else RoomPropsManager.Instance?.StopBurning(tankController);
    }

    private bool ApplyDamage(VehicleController vehicle, int hitDamage, DamageKind kind, DamageReporter reportDamage)
    {
        if (vehicle.IsDestroyed) return true;
        var previousHP = vehicle.CurrentHP;
        vehicle.SetCurretHPFromDamageCollider(hitDamage);
        if (vehicle.IsMyVehicle && !GameNetwork.IsOfflineGame && RoomPropsManager.Instance is { } room)
            reportDamage(room, vehicle, hitDamage);
        if (kind == DamageKind.Mine) vehicle.ActivateForceField(); // mines trigger the force field, just as shots do
        BattleEvents.NotifyVehicleDamaged(new(vehicle, previousHP - vehicle.CurrentHP, kind));
        if (!vehicle.IsDestroyed) return false;
        DestroyTank(vehicle.Node, vehicle, vehicle.Node);
        RemoveVehicleFromDamaged(vehicle);
        return true;
    }

    /// <summary>Called when a vehicle has just been destroyed, on this client or another one.</summary>
    /// <param name="shooterNode">The vehicle that fired the last shot. For magma, fire and mines, this is the destroyed vehicle itself, and
    /// nobody gets the kill.</param>
    internal void OnVehicleDestroyed(VehicleController vehicle, Node? shooterNode)
    {
        if (!_vehiclesByNode.ContainsKey(vehicle.Node)) return; // the vehicle was already a wreck when it arrived on this client
        var shooter = GetTankControllerkByTransform(shooterNode);
        if (shooter == vehicle) shooter = null;
        if (vehicle.isMine) OnOwnVehicleDestroyed(vehicle);
        UpdateScoreAndResolveGameResult();
        LeaveWhenHostIsIdle();
        BattleEvents.NotifyVehicleDestroyed(vehicle);
        Begin(ConfirmKill(vehicle, shooter));
    }

    /// <summary>
    /// Waits for the room to decide who gets the kill, because each client may have seen a different player fire the last shot.
    /// </summary>
    /// <param name="shooter">The vehicle that fired the last shot as seen by this client. It gets the kill if the room doesn't
    /// respond.</param>
    private IEnumerator<Wait> ConfirmKill(VehicleController vehicle, VehicleController? shooter)
    {
        var isAlone = GameNetwork.IsOfflineGame || GameNetwork.Client.Room is { OtherPlayers.Count: 0 };
        var deadline = isAlone ? Clock.Now : Clock.Now + MaxKillReportSeconds;
        while (Clock.Now < deadline && RoomPropsManager.GetDestroyerId(vehicle.PlayerId) == null) yield return Wait.ForFrames(1);
        if (RoomPropsManager.GetDestroyerId(vehicle.PlayerId) is { } killerId)
            shooter = killerId == 0 ? null : GetTankControllerByPlayerId(killerId) ?? shooter;
        // After the battle, everyone's kills are read from the room instead.
        if (!IsGameOver && shooter != null) GameStats.Instance.PlayerKilledEnemy(shooter.PlayerId);
        BattleEvents.NotifyKillConfirmed(vehicle, shooter);
    }

    /// <summary>Disables the player's controls. Called again if the vehicle is already a wreck when the player reconnects.</summary>
    internal void OnOwnVehicleDestroyed(VehicleController ownVehicle)
    {
        var wasAlive = GameStats.Instance.GetPlayerStats(ownVehicle.PlayerId).TimeAlive == 0;
        if (wasAlive) GameStats.Instance.PlayerIsKilled(ownVehicle.PlayerId, GetGameTimeElapsed());
        StopBurning(ownVehicle);
        if (IsActiveSniper) DeactivateSniper();
        DeactivateMyTankControll();
        DeactivateTankGui(ownVehicle);
    }

    /// <summary>Starts damaging a vehicle that has entered a hazard such as magma.</summary>
    public void AddVehicleToDamaged(
        VehicleController tankController, int minDamage, int maxDamage, float middleTierFactor, float highTierFactor, float delaySeconds) =>
        tankController.MyVehiclesDataInDamagedCollider ??= new(tankController)
        {
            MinDamage = minDamage,
            MaxDamage = maxDamage,
            MiddleCoef = middleTierFactor,
            VeteranCoef = highTierFactor,
            DamageDelayInSecond = delaySeconds,
        };

    public void RemoveVehicleFromDamaged(VehicleController tankController) => tankController.MyVehiclesDataInDamagedCollider = null;
}
