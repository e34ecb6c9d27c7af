namespace Fenwaith.Game;

// What it sees: nothing that a player at its place could not, and one vehicle after the other.
public sealed partial class AIController
{
    /// <summary>Metres and seconds: who is so near, or has hit it so lately, is noticed also from behind.</summary>
    private const float NoticedMetres = 30, NoticesShooter = 5;

    /// <summary>Seconds for which it waits for an enemy behind a rock.</summary>
    private const float RememberSeconds = 0.7f;

    /// <summary>How much nearer whom it fights already, who has hit it, and who takes its side's flag or base count.</summary>
    private const float WorthOfStaying = 0.6f, WorthOfAggressor = 0.7f, WorthOfThief = 0.4f;

    /// <summary>Metres by which a shot goes wide at most.</summary>
    private const float WideShot = 15;

    /// <summary>What makes that likelier: the distance, a target that drives, haste, and a newcomer.</summary>
    private const float FarMetres = 280, FarShare = 0.5f, MovingKmh = 12, MovingShare = 0.9f;
    private const float HastySeconds = 1, HastyShare = 0.4f, SparedShare = 0.1f;

    private static readonly int _sightMask = GameLayerUtils.GetAITankRaycastLayerMask();

    private int _next;
    private double _seenSince, _seenAt, _hitAt = double.NegativeInfinity;
    private VehicleController? _agresorTankController;
    private readonly List<VehicleController> _proximityTanks = [];

    /// <summary>Whom it has chosen among the enemies in sight.</summary>
    public VehicleController? VisibleTank { get; private set; }

    /// <summary>Nobody fires in the moment in which he sees an enemy.</summary>
    public bool HasReacted => Clock.Now > _seenSince + Setting(ParameterType.SecondsToReact);

    /// <summary>Of the next shot: 0 is an exact one.</summary>
    public float ScatteringOfShotting
    {
        get
        {
            if (VisibleTank is not { } target) return WideShot;
            var far = Math.Min(1, Vector3.Distance(target.Node.Position, Node.Position) / FarMetres);
            var exact = Setting(ParameterType.ScatteringOfShotting) * (1 - FarShare * far);
            if (target.CurrentSpeed > MovingKmh) exact *= MovingShare;
            exact *= float.Lerp(1, SparedShare, MercyOn(target));
            if (Clock.Now < _seenSince + Setting(ParameterType.SecondsToReact) + HastySeconds) exact *= HastyShare;
            return Dice.Real(0, 1) < exact ? 0 : WideShot;
        }
    }

    private VehicleController? Aggressor
    {
        get
        {
            if (_agresorTankController is not { IsGone: false, IsDestroyed: false } shooter) return null;
            return Clock.Now < _hitAt + NoticesShooter ? shooter : null;
        }
    }

    /// <summary>How far it spares an enemy, 0 to 1. Who takes its side's flag or base would end the battle for all.</summary>
    public float MercyOn(VehicleController enemy) => IsThief(enemy) ? 0 : AIManager.Instance?.MercyOn(enemy) ?? 0;

    /// <summary>A shot has struck it, whether it took hit points or not.</summary>
    public void HitMe(VehicleController shooter)
    {
        if (!IsEnemy(shooter)) return;
        if (Aggressor == null && VisibleTank == null) DecideSoon();
        if (Aggressor != null && Aggressor != shooter) return;
        _agresorTankController = shooter;
        _hitAt = Clock.Now;
    }

    /// <summary>A rocket is on its way here.</summary>
    public void RocketFireToMe()
    {
        if (tankController?.IsShieldReload() != true) return;
        if (Dice.Real(0, 1) < Setting(ParameterType.ShieldChance)) tankController.ActivateMyShield();
    }

    // Who is near, also behind it: the battle's bots are told in turn.
    public void AddProximity(VehicleController tank) => _proximityTanks.Add(tank);
    public void ClearProximity() => _proximityTanks.Clear();
    public bool InProximity(VehicleController tank) => _proximityTanks.Contains(tank);
    public int GetProximityCount() => _proximityTanks.Count;
    public VehicleController GetProximity(int index) => _proximityTanks[index];

    private void LookOut()
    {
        if (AIManager.Instance is not { } manager) return;
        if (VisibleTank is { } enemy)
        {
            if (enemy is { IsGone: false, IsDestroyed: false } && Sees(enemy))
            {
                _seenAt = Clock.Now;
                manager.Spot(enemy);
            }
            else if (enemy.IsGone || enemy.IsDestroyed || Clock.Now > _seenAt + RememberSeconds) Choose(null);
        }
        for (var i = 0; i < manager.Vehicles.Count; i++)
        {
            var other = manager.Vehicles[_next++ % manager.Vehicles.Count];
            if (other.IsDestroyed || other == VisibleTank || !IsEnemy(other)) continue;
            if (!IsInView(other) || Weigh(other) > Weigh(VisibleTank)) continue;
            if (Sees(other))
            {
                manager.Spot(other);
                Choose(other);
            }
            break; // one look at a time
        }
    }

    private void Choose(VehicleController? enemy)
    {
        VisibleTank = enemy;
        _seenSince = _seenAt = Clock.Now;
        DecideSoon();
    }

    /// <summary>Metres, as if who matters more were nearer; each degree that the gun has to turn to him counts as one more.</summary>
    private float Weigh(VehicleController? enemy)
    {
        if (enemy == null) return float.PositiveInfinity;
        var way = enemy.Node.Position - Node.Position;
        var metres = way.Length() + DegreesFromGun(way);
        if (enemy == VisibleTank) metres *= WorthOfStaying;
        if (enemy == Aggressor) metres *= WorthOfAggressor;
        if (IsThief(enemy)) metres *= WorthOfThief;
        return enemy.IsBot ? metres : metres / Setting(ParameterType.Agresivity);
    }

    private bool IsInView(VehicleController other)
    {
        var way = other.Node.Position - Node.Position;
        var metres = way.Length();
        if (metres > tankController!.viewRange) return false;
        return metres < NoticedMetres || other == Aggressor || IsThief(other)
            || DegreesFromGun(way) < Setting(ParameterType.DegreesInSight);
    }

    private float DegreesFromGun(Vector3 way) => Turns.Degrees((tankController!.GetJointTurret() ?? Node).Forward, way);

    /// <summary>Whether it sees any part of a body, not only the turret: another one with each call.</summary>
    public bool CheckVisibility(VehicleController enemyTankCtrl, out Vector3 visTankPoint)
    {
        var body = enemyTankCtrl.Node;
        var right = Dice.Real(-settings.visRightExtent, settings.visRightExtent);
        var ahead = Dice.Real(-settings.visForwardExtent, settings.visForwardExtent);
        var up = Dice.Real(0.5f * settings.visUpExtent, settings.visUpExtent);
        visTankPoint = body.Position + body.Right * right + body.Forward * ahead + body.Up * up;
        return !enemyTankCtrl.IsDestroyed && Sees(enemyTankCtrl, visTankPoint);
    }

    private bool Sees(VehicleController other) => Sees(other, other.GetJointTurretPosition());

    private bool Sees(VehicleController other, Vector3 to)
    {
        var from = tankController!.GetJointTurretPosition();
        var distance = Vector3.Distance(from, to);
        if (distance > tankController.viewRange) return false;
        foreach (var hit in Rays.All(from, (to - from) / distance, distance, _sightMask))
        {
            var node = hit.Collider.Node;
            if (GameLayerUtils.IsInTheWay(hit.Collider) && !tankController.IsItMyChild(node)) return other.IsItMyChild(node);
        }
        return true;
    }
}
