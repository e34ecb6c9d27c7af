namespace Fenwaith.Game;

/// <summary>Knows all bots and vehicles of a battle, and where bots can go.</summary>
public sealed class AIManager : Component, IKnown, IBattleListener
{
    /// <summary>How near to an enemy a bot goes, in metres.</summary>
    private const float MinDistanceToEnemy = 25, MaxDistanceToEnemy = 50;

    private readonly List<AIController> _aiControllers = [];
    private readonly List<VehicleController> _enemies = [];
    private readonly List<AICheckpoint> _checkpoints = [];
    private List<VehicleController> _tankCtrls = [];

    /// <summary>None on a map without bots.</summary>
    public static AIManager? Instance => Known<AIManager>.One;

    public WayFinder Ways { get; } = new();

    BattleTurn IBattleListener.Turn => BattleTurn.Bots;
    void IBattleListener.VehiclesChanged(List<VehicleController> vehicles) => RefreshTankList(vehicles);

    public override void Started()
    {
        Node.GetBelow(_checkpoints);
        Begin(Ways.Survey());
    }

    public void AddAIController(VehicleController tankController, AIController controller)
    {
        if (!_aiControllers.Contains(controller)) _aiControllers.Add(controller);
    }

    /// <summary>Takes the battle's own list, so that it never grows old.</summary>
    public void RefreshTankList(List<VehicleController> tankControllers) => _tankCtrls = tankControllers;

    public void StartPlayers()
    {
        foreach (var bot in _aiControllers) bot.StartPlayer();
    }

    public List<VehicleController> Vehicles => _tankCtrls;

    public Vector3 ResolveRandomCheckPointPosition()
    {
        if (_checkpoints.Count == 0)
        {
            Log.Warn("No AICheckpoints on AIManager!");
            return default;
        }
        var checkpoint = _checkpoints[Dice.Whole(0, _checkpoints.Count)];
        return GenerateRandomPositionAround(checkpoint.Node.Position, 0, checkpoint.Radius);
    }

    /// <summary>Near some enemy that is alive; without one, some checkpoint.</summary>
    public Vector3 FindNewTargetPos(AIController aiController)
    {
        _enemies.Clear();
        foreach (var tank in _tankCtrls)
            if (!tank.IsDestroyed && aiController.IsEnemy(tank)) _enemies.Add(tank);
        return _enemies.Count == 0 ? ResolveRandomCheckPointPosition() : GenerateRandomPositionAround(_enemies[Dice.Whole(0, _enemies.Count)].Node.Position, MinDistanceToEnemy, MaxDistanceToEnemy);
    }

    /// <summary>At the same height.</summary>
    public static Vector3 GenerateRandomPositionAround(Vector3 refPosition, float minDistance, float maxDistance)
    {
        var (sine, cosine) = MathF.SinCos(Dice.Real(0, MathF.Tau));
        return refPosition + new Vector3(cosine, 0, sine) * Dice.Real(minDistance, maxDistance);
    }
}
