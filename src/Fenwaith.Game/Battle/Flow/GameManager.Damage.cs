namespace Fenwaith.Game;

// Who harms a vehicle decides it; who simulates it decides what fire and magma do.
public sealed partial class GameManager
{
    private readonly List<DamagedVehicle> _vehiclesInDamaged = [];

    /// <returns>Whether the target is destroyed.</returns>
    public bool LocalTankHitTank(VehicleController localTank, VehicleController hittedTank, int shotHP, bool engine_hitted)
    {
        if (localTank.isTeamA == hittedTank.isTeamA || hittedTank.IsDestroyed) return false;
        var damage = Math.Clamp(shotHP - (int)(shotHP * (hittedTank.HitAbsorption / 100f)), 0, Math.Max(shotHP, 0));
        hittedTank.HitShield();
        localTank.HitEnemies++;
        if (engine_hitted && GameNetwork.IsOfflineGame && Dice.Whole(1, 101) <= hittedTank.Flammability) hittedTank.StartBurnVehicle();
        TellRoom();
        return HitTankByHP(hittedTank.Node, damage, localTank.Node);
    }

    public bool HitTankByHP(Node targetTransform, int shotHP, Node shooterTransform)
    {
        if (GetTankControllerkByTransform(targetTransform) is not { } target) return false;
        if (target.IsDestroyed) return true;
        shotHP = Math.Min(shotHP, target.CurrentHP);
        target.ActivateForceField();
        var shooter = GetTankControllerkByTransform(shooterTransform);
        if (shotHP > 0 && (GameNetwork.IsOfflineGame || shooter?.isTeamA != target.isTeamA))
        {
            target.CurrentHP -= shotHP;
            if (target.IsDestroyed) DestroyTank(targetTransform, target, shooterTransform);
        }
        if (!IsGameOver && shooter != null) GameStats.Instance.PlayerHitEnemy(shooter.PlayerId, shotHP);
        target.HitShield();
        return target.IsDestroyed;
    }

    public void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank) => enemyTankController.DestroyTank(enemyTankTransform, enemyTankController, shooterTank);

    public bool HitTankByMagma(VehicleController tankController, int shotHP) => Harm(tankController, shotHP);
    public bool HitTankByMine(VehicleController tankController, int shotHP) => Harm(tankController, shotHP);
    public bool TankBurning(VehicleController tankController, int shotHP) => Harm(tankController, shotHP);

    /// <summary>Puts the fire out for everybody.</summary>
    public void StopBurning(VehicleController tankController)
    {
        if (GameNetwork.IsOfflineGame) tankController.StopBurnVehicle();
        else TellRoom();
    }

    public bool ExistVehicleInDamaged(VehicleController tankController) => _vehiclesInDamaged.Exists(entry => entry.vehicle.PlayerId == tankController.PlayerId);

    public void AddVehicleToDamaged(VehicleController tankController, int minDamage, int maxDamage, float middleCoef, float veteranCoef, float delaySec)
    {
        if (ExistVehicleInDamaged(tankController)) return;
        var entry = new DamagedVehicle(tankController) { MinDamage = minDamage, MaxDamage = maxDamage, MiddleCoef = middleCoef, VeteranCoef = veteranCoef, DamageDelayInSecond = delaySec };
        _vehiclesInDamaged.Add(entry);
        tankController.MyVehiclesDataInDamagedCollider = entry;
    }

    public void RemoveVehicleFromDamaged(VehicleController tankController)
    {
        _vehiclesInDamaged.RemoveAll(entry => entry.vehicle.PlayerId == tankController.PlayerId);
        tankController.MyVehiclesDataInDamagedCollider = null;
    }

    private bool Harm(VehicleController tank, int shotHP)
    {
        if (tank.IsDestroyed) return true;
        tank.SetCurretHPFromDamageCollider(shotHP);
        if (tank.IsMyVehicle) TellRoom();
        if (!tank.IsDestroyed)
        {
            if (tank.IsMyVehicle) tank.ActivateForceField();
            return false;
        }
        DestroyTank(tank.Node, tank, tank.Node);
        RemoveVehicleFromDamaged(tank);
        return true;
    }

    private static void TellRoom([System.Runtime.CompilerServices.CallerMemberName] string member = "")
    {
        if (!GameNetwork.IsOfflineGame) StillToCome.Tell(nameof(GameManager), member);
    }
}
