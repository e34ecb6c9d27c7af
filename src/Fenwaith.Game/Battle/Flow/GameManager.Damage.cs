namespace Fenwaith.Game;

// Whoever fires decides what a hit does; whoever simulates a vehicle decides what fire, magma and mines do to it. The others hear of it.
public sealed partial class GameManager
{
    /// <summary>Within which the room tells whose kill it was; on a lost line it does not.</summary>
    private const double SecondsToAgree = 2;

    /// <summary>What a burning, a mine and magma tell the room.</summary>
    private delegate void Report(RoomPropsManager room, VehicleController vehicle, int damage);

    /// <summary>Called on the machine of whoever has fired.</summary>
    /// <returns>Whether the target is destroyed.</returns>
    public bool LocalTankHitTank(VehicleController localTank, VehicleController hittedTank, int shotHP, bool engine_hitted)
    {
        if (localTank.isTeamA == hittedTank.isTeamA || hittedTank.IsDestroyed) return false;
        var damage = Dice.Round(shotHP * (100 - hittedTank.HitAbsorption) / 100f); // armour may absorb less than a hit point
        hittedTank.HitShield();
        localTank.HitEnemies++;
        if (GameNetwork.IsOfflineGame)
        {
            if (engine_hitted && Dice.Whole(1, 101) <= hittedTank.Flammability) hittedTank.StartBurnVehicle();
        }
        else
        {
            if (hittedTank.tankNetwork is { } target) localTank.tankNetwork?.SendEventEnemyTankIsHit(target.NetId, damage);
            var isTakingBase = CtfManager.Instance?.IsTakingBase(hittedTank) == true;
            RoomPropsManager.Instance?.LocalTankHitTank(localTank, hittedTank, isTakingBase ? 1 : 0, engine_hitted ? 1 : 0);
        }
        return HitTankByHP(hittedTank.Node, damage, localTank.Node);
    }

    /// <summary>A hit that was decided, here or elsewhere.</summary>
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
        BattleNews.VehicleHarmed(new(target, lost, HarmKind.Shot, shooter));
        if (target.IsDestroyed) DestroyTank(targetTransform, target, shooterTransform);
        return target.IsDestroyed;
    }

    public void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank) =>
        enemyTankController.DestroyTank(enemyTankTransform, enemyTankController, shooterTank);

    public bool HitTankByMagma(VehicleController tankController, int shotHP) =>
        TakeHarm(tankController, shotHP, HarmKind.Magma, static (room, vehicle, damage) => room.LocalTankInMagma(vehicle, damage));

    public bool HitTankByMine(VehicleController tankController, int shotHP) =>
        TakeHarm(tankController, shotHP, HarmKind.Mine, static (room, vehicle, damage) => room.LocalTankInMine(vehicle, damage));

    public bool TankBurning(VehicleController tankController, int shotHP) =>
        TakeHarm(tankController, shotHP, HarmKind.Fire, static (room, vehicle, damage) => room.LocalTankBurning(vehicle, damage));

    /// <summary>Puts the fire out for everybody.</summary>
    public void StopBurning(VehicleController tankController)
    {
        if (GameNetwork.IsOfflineGame) tankController.StopBurnVehicle();
        else RoomPropsManager.Instance?.StopBurning(tankController);
    }

    private bool TakeHarm(VehicleController tank, int shotHP, HarmKind kind, Report report)
    {
        if (tank.IsDestroyed) return true;
        var before = tank.CurrentHP;
        tank.SetCurretHPFromDamageCollider(shotHP);
        if (tank.IsMyVehicle && !GameNetwork.IsOfflineGame && RoomPropsManager.Instance is { } room) report(room, tank, shotHP);
        if (kind == HarmKind.Mine) tank.ActivateForceField(); // a blow, as a shot is
        BattleNews.VehicleHarmed(new(tank, before - tank.CurrentHP, kind));
        if (!tank.IsDestroyed) return false;
        DestroyTank(tank.Node, tank, tank.Node);
        RemoveVehicleFromDamaged(tank);
        return true;
    }

    /// <summary>Called by a vehicle that has just been destroyed, whoever decided it.</summary>
    /// <param name="shooterTank">Magma, fire and mines name the victim itself: that is nobody's kill.</param>
    internal void TakeOut(VehicleController vehicle, Node? shooterTank)
    {
        if (!_tankControllerHash.ContainsKey(vehicle.Node)) return; // it comes back from a lost connection as a wreck: no news
        var shooter = GetTankControllerkByTransform(shooterTank);
        if (shooter == vehicle) shooter = null;
        if (vehicle.isMine) LoseOwnVehicle(vehicle);
        UpdateScoreAndResolveGameResult();
        LeaveWhenHostIsIdle();
        BattleNews.VehicleDestroyed(vehicle);
        Begin(AgreeOnKill(vehicle, shooter));
    }

    /// <summary>
    /// Several may strike the last blow, each on his own machine. Whose it was, the room tells a moment later. Alone among bots, which this
    /// machine drives, nobody waits for that.
    /// </summary>
    /// <param name="shooter">Whose it is here; on a lost line nobody knows better.</param>
    private IEnumerator<Wait> AgreeOnKill(VehicleController vehicle, VehicleController? shooter)
    {
        var isAlone = GameNetwork.IsOfflineGame || GameNetwork.Client.Room is { Others.Count: 0 };
        var tellsAt = isAlone ? Clock.Now : Clock.Now + SecondsToAgree;
        while (Clock.Now < tellsAt && RoomPropsManager.DestroyerOf(vehicle.PlayerId) == null) yield return Wait.Frames(1);
        if (RoomPropsManager.DestroyerOf(vehicle.PlayerId) is { } destroyer)
            shooter = destroyer == 0 ? null : GetTankControllerByPlayerId(destroyer) ?? shooter;
        if (!IsGameOver && shooter != null) GameStats.Instance.PlayerKilledEnemy(shooter.PlayerId); // at the end the room counts for all
        BattleNews.KillDecided(vehicle, shooter);
    }

    /// <summary>Called again when the player comes back to the wreck after a lost connection.</summary>
    internal void LoseOwnVehicle(VehicleController own)
    {
        var wasAlive = GameStats.Instance.GetPlayerStats(own.PlayerId).TimeAlive == 0;
        if (wasAlive) GameStats.Instance.PlayerIsKilled(own.PlayerId, GetGameTimeElapsed());
        StopBurning(own);
        if (IsActiveSniper) DeactivateSniper();
        DeactivateMyTankControll();
        DeactivateTankGui(own);
    }

    /// <summary>A vehicle has come into a dangerous place.</summary>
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
