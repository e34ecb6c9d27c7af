namespace Fenwaith.Game;

// Whoever fires decides what a hit does; whoever simulates a vehicle decides what fire, magma and mines do to it. The others hear of it.
public sealed partial class GameManager
{
    private const float SwingChance = 0.05f;

    /// <summary>What a burning, a mine and magma tell the room.</summary>
    private delegate void Report(RoomPropsManager room, VehicleController vehicle, int damage);

    /// <summary>Called on the machine of whoever has fired.</summary>
    /// <returns>Whether the target is destroyed.</returns>
    public bool LocalTankHitTank(VehicleController localTank, VehicleController hittedTank, int shotHP, bool engine_hitted)
    {
        if (localTank.isTeamA == hittedTank.isTeamA || hittedTank.IsDestroyed) return false;
        var damage = Math.Clamp(shotHP - (int)(shotHP * (hittedTank.HitAbsorption / 100f)), 0, Math.Max(shotHP, 0));
        hittedTank.HitShield();
        localTank.HitEnemies++;
        if (GameNetwork.IsOfflineGame)
        {
            if (engine_hitted && Dice.Whole(1, 101) <= hittedTank.Flammability) hittedTank.StartBurnVehicle();
        }
        else
        {
            if (hittedTank.tankNetwork is { } target) localTank.tankNetwork?.SendEventEnemyTankIsHit(target.NetId, damage);
            RoomPropsManager.Instance?.LocalTankHitTank(localTank, hittedTank, damage, 0, engine_hitted ? 1 : 0);
        }
        return HitTankByHP(hittedTank.Node, damage, localTank.Node);
    }

    /// <summary>A hit that was decided, here or elsewhere.</summary>
    /// <returns>Whether the target is destroyed.</returns>
    public bool HitTankByHP(Node targetTransform, int shotHP, Node shooterTransform)
    {
        if (GetTankControllerkByTransform(targetTransform) is not { } target) return false;
        if (target.IsDestroyed) return true;
        shotHP = Math.Min(shotHP, target.CurrentHP);
        target.ActivateForceField();
        var shooter = GetTankControllerkByTransform(shooterTransform);
        if (shotHP > 0 && (GameNetwork.IsOfflineGame || shooter?.isTeamA != target.isTeamA))
        {
            ShowLoss(target, shotHP);
            target.CurrentHP -= shotHP;
            if (shooter != null) target.aiController?.HitMe(shooter);
            if (target.IsDestroyed) DestroyTank(targetTransform, target, shooterTransform);
        }
        if (target.isMine) ShowHitOnMe(target, shotHP, shooterTransform);
        else if (shotHP > 0)
        {
            otmManager?.ShowTankHit(target, shotHP);
            _gui?.UpdateSpectatedTankInfo();
        }
        if (!IsGameOver && shooter != null) GameStats.Instance.PlayerHitEnemy(shooter.PlayerId, shotHP);
        target.HitShield();
        return target.IsDestroyed;
    }

    private void ShowHitOnMe(VehicleController own, int shotHP, Node shooter)
    {
        if (own.IsDestroyed) return;
        _gui?.ShowHitFlash();
        SwingSometimes();
        if (shotHP < 1) playerCamera?.ShowRicoIndicator(shooter.Position);
        else playerCamera?.ShowHitIndicator(shooter.Position);
    }

    private void SwingSometimes()
    {
        if (Dice.Real(0, 1) < SwingChance) playerCamera?.PlaySwingCameraHitAnim();
    }

    public void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank) => enemyTankController.DestroyTank(enemyTankTransform, enemyTankController, shooterTank);

    public bool HitTankByMagma(VehicleController tankController, int shotHP) => Harm(tankController, shotHP, static (room, vehicle, damage) => room.LocalTankInMagma(vehicle, damage));
    public bool HitTankByMine(VehicleController tankController, int shotHP) => Harm(tankController, shotHP, static (room, vehicle, damage) => room.LocalTankInMine(vehicle, damage));

    /// <summary>Only others see how much a fire takes: it would hide the own screen.</summary>
    public bool TankBurning(VehicleController tankController, int shotHP) =>
        Harm(tankController, shotHP, static (room, vehicle, damage) => room.LocalTankBurning(vehicle, damage), isFire: true);

    /// <summary>Puts the fire out for everybody.</summary>
    public void StopBurning(VehicleController tankController)
    {
        if (GameNetwork.IsOfflineGame) tankController.StopBurnVehicle();
        else RoomPropsManager.Instance?.StopBurning(tankController);
    }

    /// <summary>Called while the vehicle still has the hit points: the bar shows what it loses.</summary>
    private void ShowLoss(VehicleController vehicle, int shotHP)
    {
        if (playerCamera?.TankToHealtProgressbar == vehicle) HealthBar.Instance?.UpdateValue(shotHP);
    }

    private bool Harm(VehicleController tank, int shotHP, Report report, bool isFire = false)
    {
        if (tank.IsDestroyed) return true;
        ShowLoss(tank, shotHP);
        tank.SetCurretHPFromDamageCollider(shotHP);
        if (tank.IsMyVehicle && !GameNetwork.IsOfflineGame && RoomPropsManager.Instance is { } room) report(room, tank, shotHP);
        if (tank.IsDestroyed)
        {
            DestroyTank(tank.Node, tank, tank.Node);
            RemoveVehicleFromDamaged(tank);
            return true;
        }
        if (tank.IsMyVehicle)
        {
            tank.ActivateForceField();
            _gui?.UpdateSpectatedTankInfo();
        }
        if (tank.isMine)
        {
            _gui?.ShowHitFlash();
            SwingSometimes();
        }
        if (!isFire || !tank.IsMyVehicle) otmManager?.ShowTankHit(tank, shotHP);
        return false;
    }

    /// <summary>A vehicle has come into a dangerous place.</summary>
    public void AddVehicleToDamaged(VehicleController tankController, int minDamage, int maxDamage, float middleCoef, float veteranCoef, float delaySec) =>
        tankController.MyVehiclesDataInDamagedCollider ??= new(tankController) { MinDamage = minDamage, MaxDamage = maxDamage, MiddleCoef = middleCoef, VeteranCoef = veteranCoef, DamageDelayInSecond = delaySec };

    public void RemoveVehicleFromDamaged(VehicleController tankController) => tankController.MyVehiclesDataInDamagedCollider = null;
}
