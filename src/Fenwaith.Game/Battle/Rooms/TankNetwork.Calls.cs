using System.Reflection;
using Fenwaith.Net;

namespace Fenwaith.Game;

// Single events, sent to the other clients as remote calls: shots, shields, hits. Damage is sent separately from shots.
public sealed partial class TankNetwork
{
    // Limits in calls per second, above what any vehicle does: the fastest cannon fires five times a second, and each shell of a bot takes
    // two calls. A shield lasts for one second and recharges for two.
    private const double FastestGun = 20, FastestLauncher = 10, MostHits = 50, MostShields = 0.35;

    /// <summary>A shot is aimed at an enemy if it passes within this many metres, and this share of the enemy's distance.</summary>
    private const float MeantWithin = 10, MeantShare = 0.25f;

    /// <summary>Metres from a vehicle's centre to its hull.</summary>
    private const float ToHull = 3.5f;

    private static GameManager? Battle => GameManager.IsReady ? GameManager.Instance : null;

    public void SendMineDetection(int mine_index) => Send(nameof(RPC_MineDetection), NetId, mine_index);
    public void SendEventEnemyTankIsHit(int enemyNetId, int force) => Send(nameof(RPC_EnemyIsHit), NetId, enemyNetId, force);
    public void SendEventShellIsFired(Vector3 hitPoint) => Send(nameof(RPC_ShellIsFired), NetId, hitPoint);
    public void SendEventShellReloading(int gunBarrelIndex) => Send(nameof(RPC_ShellIsReloading), NetId, gunBarrelIndex);
    public void SendEventFireStoped() => Send(nameof(RPC_FireStoped), NetId);
    public void SendShieldActivated() => Send(nameof(RPC_ShieldActivated), NetId);

    public void SendEventShellIsFiredFromGunBarrel(Vector3 hitPoint, int barrelInd, bool with_new_action) =>
        Send(nameof(RPC_ShellIsFiredFromGunBarrel), NetId, hitPoint, barrelInd, with_new_action);

    public void SendEventTeleport(Vector3 teleport_position) => Send(nameof(RPC_Teleport), NetId, Node.Position, teleport_position);

    /// <param name="vhcCtr">The vehicle that the rocket follows; null lets it fly to the point.</param>
    public void SendEventRocketShellIsFiredFromGunBarrel(
        Vector3 hitPoint, int routeIndex, VehicleController? vhcCtr, int barrelInd, bool with_new_action)
    {
        var target = vhcCtr.OrNone()?.tankNetwork;
        if (target == null) Send(nameof(RPC_RocketShellIsFiredFromGunBarrel), NetId, hitPoint, routeIndex, barrelInd, with_new_action);
        else Send(nameof(RPC_RocketShellIsFiredOnTankFromGunBarrel), NetId, target.NetId, routeIndex, barrelInd, with_new_action);
    }

    private void Send(string method, params ReadOnlySpan<Value> arguments)
    {
        if (!GameNetwork.IsOfflineGame) _view?.Call(method, arguments);
    }

    /// <summary>The vehicle, if the call is meant for it and the battle is still running here.</summary>
    private VehicleController? Meant(int sourceNetId) => GameNetManager.IsReady && sourceNetId == NetId ? tankController.OrNone() : null;

    /// <summary>
    /// Corrects the target point of a remote shot. By the time the shot is known here, its target has driven on, but it should be seen to
    /// hit or miss as it did on the shooter's screen.
    /// </summary>
    private Vector3 Follow(Vector3 target)
    {
        if (tankController is not { } shooter || Battle is not { } battle) return target;
        var (from, way, late) = (Node.Position, target - Node.Position, SecondsOnTheWay);
        var (nearest, driven) = (MeantWithin, Vector3.Zero);
        foreach (var enemy in battle.GetAllTankControllers())
        {
            if (enemy.isTeamA == shooter.isTeamA || enemy.tankNetwork is not { } his) continue;
            var metres = Vector3.Distance(from, enemy.Node.Position);
            if (metres > way.Length() + ToHull) continue; // behind the point that was hit
            var (share, velocity) = (metres / way.Length(), his.SeenVelocity);
            var there = enemy.Node.Position + velocity * (metres / shooter.ShellSpeed - late); // where the shooter saw the shot reach it
            var missedBy = Vector3.Distance(from + way * share, there);
            if (missedBy < nearest && missedBy < metres * MeantShare) (nearest, driven) = (missedBy, velocity * late / share);
        }
        return target + driven;
    }

    [FindsFaults]
    internal static IEnumerable<string> Unheard() => typeof(TankNetwork)
        .GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
        .Where(static method => method.Name.StartsWith("RPC_", StringComparison.Ordinal) && !method.IsDefined(typeof(RemoteCallAttribute)))
        .Select(static method => $"No other game can call {method.Name}: put [RemoteCall] above it.");

    [RemoteCall(MostPerSecond = FastestGun)]
    private void RPC_ShellIsFired(int sourceNetId, Vector3 toTarget) => Meant(sourceNetId)?.Fire(Follow(toTarget));

    [RemoteCall]
    private void RPC_FireStoped(int sourceNetId) => Meant(sourceNetId)?.StopFire();

    [RemoteCall(MostPerSecond = MostShields)]
    private void RPC_ShieldActivated(int sourceNetId) => Meant(sourceNetId)?.ActivateShield();

    [RemoteCall]
    private void RPC_ShellIsReloading(int sourceNetId, int gunBarrelIndex) => Meant(sourceNetId)?.WeaponReloading(gunBarrelIndex);

    [RemoteCall(MostPerSecond = FastestGun)]
    private void RPC_ShellIsFiredFromGunBarrel(int sourceNetId, Vector3 toTarget, int gunBarrelIndex, bool with_new_action) =>
        Meant(sourceNetId)?.Fire(Follow(toTarget), gunBarrelIndex, with_new_action);

    [RemoteCall(MostPerSecond = FastestLauncher)]
    private void RPC_RocketShellIsFiredFromGunBarrel(
        int sourceNetId, Vector3 toTarget, int routeIndex, int gunBarrelIndex, bool with_new_action) =>
        Meant(sourceNetId)?.FireRocket(toTarget, routeIndex, gunBarrelIndex, with_new_action);

    [RemoteCall(MostPerSecond = FastestLauncher)]
    private void RPC_RocketShellIsFiredOnTankFromGunBarrel(
        int sourceNetId, int targetNetId, int routeIndex, int gunBarrelIndex, bool with_new_action)
    {
        if (Meant(sourceNetId) is not { } shooter || Battle?.GetTankControllerByNetId(targetNetId) is not { } target) return;
        shooter.FireRocketToTank(target, routeIndex, gunBarrelIndex, with_new_action);
    }

    /// <summary>Applies a hit that the shooter's client has decided and the server has checked.</summary>
    [RemoteCall(MostPerSecond = MostHits)]
    private void RPC_EnemyIsHit(int shooterNetId, int enemyNetId, int force)
    {
        if (Meant(shooterNetId) == null || Battle is not { } battle) return;
        if (battle.GetTankControllerByNetId(enemyNetId) is not { IsDestroyed: false } target) return;
        battle.HitTankByHP(target.Node, force, Node);
    }

    [RemoteCall(MostPerSecond = 2)]
    private void RPC_MineDetection(int sourceNetId, int mine_index)
    {
        if (Meant(sourceNetId) != null) MineList.Instance?.DetectMineByIndex(mine_index);
    }

    [RemoteCall(MostPerSecond = 0.5)]
    private void RPC_Teleport(int sourceNetId, Vector3 firstPosition, Vector3 secondPosition)
    {
        if (Meant(sourceNetId) is not { } vehicle) return;
        if (!_judge.ExpectAt(landing: firstPosition, pad: secondPosition, last: _motion.LastPlace)) return;
        PoolManager.Instance.VehicleIsTeleporting(vehicle);
        vehicle.StopCullingAndHideLod();
        Battle?.HideOTMInTeleport(vehicle);
        EffectManager.Instance?.CreateTransportCompleteEffect(secondPosition);
        EffectManager.Instance?.CreateTransportCompleteEffect(firstPosition);
    }

    [RemoteCall(MostPerSecond = 2)]
    internal void RPC_SendChatCommand(int msgInt, CallInfo info)
    {
        if (Battle is not { } battle || !ChatBoardManager.IsReady) return;
        var sender = battle.ResolvePlayerIdByNetId(info.View.Id);
        ChatBoardManager.Instance?.AddRemoteChatMessage(sender, msgInt);
    }
}
