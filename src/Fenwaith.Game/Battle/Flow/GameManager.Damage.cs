namespace Fenwaith.Game;

// The shooter's client decides what a hit does. The client that simulates a vehicle decides the damage by fire, magma and mines. The others
// are notified.
public sealed partial class GameManager
{
    /// <summary>Seconds to wait for the room to tell who destroyed a vehicle. It doesn't answer while the connection is lost.</summary>
    private const double SecondsToAgree = 2;

    /// <summary>Writes damage by fire, mines or magma to the room.</summary>
    private delegate void Report(RoomPropsManager room, VehicleController vehicle, int damage);

    /// <summary>Applies a hit by a vehicle that this client simulates, and sends it to the others.</summary>
    /// <returns>Whether the target is destroyed.</returns>
    public bool LocalTankHitTank(VehicleController localTank, VehicleController hittedTank, int shotHP, bool engine_hitted)
    {
        if (localTank.isTeamA == hittedTank.isTeamA || hittedTank.IsDestroyed) return false;
        // Rounded up or down at random, because armour may absorb less than one hit point.
        var damage = Dice.RoundRandomly(shotHP * (100 - hittedTank.HitAbsorption) / 100f);
        hittedTank.HitShield();
        localTank.HitEnemies++;
        if (GameNetwork.IsOfflineGame)
        {
            if (engine_hitted && Dice.NextInteger(1, 101) <= hittedTank.Flammability) hittedTank.StartBurnVehicle();
        }
        else
        {
            if (hittedTank.tankNetwork is { } target) localTank.tankNetwork?.SendEventEnemyTankIsHit(target.NetId, damage);
            var isTakingBase = CtfManager.Instance?.IsTakingBase(hittedTank) == true;
            RoomPropsManager.Instance?.LocalTankHitTank(localTank, hittedTank, isTakingBase ? 1 : 0, engine_hitted ? 1 : 0);
        }
        return HitTankByHP(hittedTank.Node, damage, localTank.Node);
    }

    /// <summary>Applies a hit that was decided here or on another client.</summary>
    /// <returns>Whether the target is destroyed.</returns>
    public bool HitTankByHP(Node targetTransform, int shotHP, Node shooterTransform)
    {
        if (GetTankControllerkByTransform(targetTransform) is not { } target) return false;
        if (target.IsDestroyed) return true;
        target.ActivateForceField();
        target.HitShield();
        var shooter = GetTankControllerkByTransform(shooterTransform);
        var isFriend = !GameNetwork.IsOfflineGame && shooter?.isTeamA == target.isTeamA;
        var lost = isFriend ? 0 : Math.Clamp(shotHP, 0, target.CurrentHP);
        if (lost > 0)
        {
            target.CurrentHP -= lost;
            if (shooter != null) target.aiController?.HitMe(shooter);
        }
        if (!IsGameOver && shooter != null) GameStats.Instance.PlayerHitEnemy(shooter.PlayerId, lost);
        BattleEvents.VehicleDamaged(new(target, lost, DamageKind.Shot, shooter));
        if (target.IsDestroyed) DestroyTank(targetTransform, target, shooterTransform);
        return target.IsDestroyed;
    }

    public void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank) =>
        enemyTankController.DestroyTank(enemyTankTransform, enemyTankController, shooterTank);

    public bool HitTankByMagma(VehicleController tankController, int shotHP) =>
        ApplyDamage(tankController, shotHP, DamageKind.Magma, static (room, vehicle, damage) => room.LocalTankInMagma(vehicle, damage));

    public bool HitTankByMine(VehicleController tankController, int shotHP) =>
        ApplyDamage(tankController, shotHP, DamageKind.Mine, static (room, vehicle, damage) => room.LocalTankInMine(vehicle, damage));

    public bool TankBurning(VehicleController tankController, int shotHP) =>
        ApplyDamage(tankController, shotHP, DamageKind.Fire, static (room, vehicle, damage) => room.LocalTankBurning(vehicle, damage));

    /// <summary>Extinguishes the fire for everyone.</summary>
    public void StopBurning(VehicleController tankController)
    {
        if (GameNetwork.IsOfflineGame) tankController.StopBurnVehicle();
        else RoomPropsManager.Instance?.StopBurning(tankController);
    }

    private bool ApplyDamage(VehicleController tank, int shotHP, DamageKind kind, Report report)
    {
        if (tank.IsDestroyed) return true;
        var before = tank.CurrentHP;
        tank.SetCurretHPFromDamageCollider(shotHP);
        if (tank.IsMyVehicle && !GameNetwork.IsOfflineGame && RoomPropsManager.Instance is { } room) report(room, tank, shotHP);
        if (kind == DamageKind.Mine) tank.ActivateForceField(); // a mine strikes like a shot
        BattleEvents.VehicleDamaged(new(tank, before - tank.CurrentHP, kind));
        if (!tank.IsDestroyed) return false;
        DestroyTank(tank.Node, tank, tank.Node);
        RemoveVehicleFromDamaged(tank);
        return true;
    }

    /// <summary>Called by a vehicle that has just been destroyed, whichever client decided that.</summary>
    /// <param name="shooterTank">Magma, fire and mines pass the victim itself, which means that nobody gets the kill.</param>
    internal void OnVehicleDestroyed(VehicleController vehicle, Node? shooterTank)
    {
        if (!_tankControllerHash.ContainsKey(vehicle.Node)) return; // not news: it was a wreck already when this client reconnected
        var shooter = GetTankControllerkByTransform(shooterTank);
        if (shooter == vehicle) shooter = null;
        if (vehicle.isMine) OnOwnVehicleDestroyed(vehicle);
        UpdateScoreAndResolveGameResult();
        LeaveWhenHostIsIdle();
        BattleEvents.VehicleDestroyed(vehicle);
        Begin(ConfirmKill(vehicle, shooter));
    }

    /// <summary>
    /// Waits until the room tells who gets the kill, because several players may have fired the last shot, each on their own client.
    /// Without other players in the room, nobody has to wait.
    /// </summary>
    /// <param name="shooter">The shooter as seen here, who gets the kill if the room doesn't answer.</param>
    private IEnumerator<Wait> ConfirmKill(VehicleController vehicle, VehicleController? shooter)
    {
        var isAlone = GameNetwork.IsOfflineGame || GameNetwork.Client.Room is { Others.Count: 0 };
        var tellsAt = isAlone ? Clock.Now : Clock.Now + SecondsToAgree;
        while (Clock.Now < tellsAt && RoomPropsManager.DestroyerOf(vehicle.PlayerId) == null) yield return Wait.Frames(1);
        if (RoomPropsManager.DestroyerOf(vehicle.PlayerId) is { } destroyer)
            shooter = destroyer == 0 ? null : GetTankControllerByPlayerId(destroyer) ?? shooter;
        // After the battle, everyone's kills are taken from the room instead.
        if (!IsGameOver && shooter != null) GameStats.Instance.PlayerKilledEnemy(shooter.PlayerId);
        BattleEvents.KillConfirmed(vehicle, shooter);
    }

    /// <summary>Takes the player's controls away. Called again when the player reconnects and finds a wreck.</summary>
    internal void OnOwnVehicleDestroyed(VehicleController own)
    {
        var wasAlive = GameStats.Instance.GetPlayerStats(own.PlayerId).TimeAlive == 0;
        if (wasAlive) GameStats.Instance.PlayerIsKilled(own.PlayerId, GetGameTimeElapsed());
        StopBurning(own);
        if (IsActiveSniper) DeactivateSniper();
        DeactivateMyTankControll();
        DeactivateTankGui(own);
    }

    /// <summary>Marks a vehicle that has entered a dangerous place, so that it takes damage there.</summary>
    public void AddVehicleToDamaged(
        VehicleController tankController, int minDamage, int maxDamage, float middleCoef, float veteranCoef, float delaySec) =>
        tankController.MyVehiclesDataInDamagedCollider ??= new(tankController)
        {
            MinDamage = minDamage,
            MaxDamage = maxDamage,
            MiddleCoef = middleCoef,
            VeteranCoef = veteranCoef,
            DamageDelayInSecond = delaySec,
        };

    public void RemoveVehicleFromDamaged(VehicleController tankController) => tankController.MyVehiclesDataInDamagedCollider = null;
}
