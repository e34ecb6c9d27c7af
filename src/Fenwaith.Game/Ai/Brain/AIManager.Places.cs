namespace Fenwaith.Game;

// Chooses where bots go: of several random positions, the one farthest from the bot's teammates and from their destinations.
public sealed partial class AIManager
{
    /// <summary>Largest error in metres when a bot estimates the position of an enemy that it only hears.</summary>
    private const float HearingErrorMetres = 70;

    /// <summary>
    /// Largest error in metres when a bot estimates the position of an enemy that it only hears, late in a battle. Bots hear better then.
    /// </summary>
    private const float EndgameHearingErrorMetres = 25;

    /// <summary>Seconds for which bots remember where their team has seen an enemy.</summary>
    private const float SightingSeconds = 12;

    /// <summary>
    /// Seconds from the start of a battle to its endgame. Bots stop hiding and roaming then, and hear better, so that the last ones find
    /// each other.
    /// </summary>
    private const double SecondsToEndgame = 200;
    /// <summary>The endgame also begins as soon as only this many vehicles are left.</summary>
    private const int FewVehiclesLeft = 3;
    private const int MaxTries = 4;

    private readonly Dictionary<VehicleController, (Vector3 Place, double At)> _sightings = [];
    private double _endgameAt;
    private int _vehiclesLeft;

    internal bool IsEndgame => Clock.Now > _endgameAt || _vehiclesLeft <= FewVehiclesLeft;

    /// <summary>Records where an enemy was seen, for all bots of the other team.</summary>
    public void ReportSighting(VehicleController enemy) => _sightings[enemy] = (enemy.Node.Position, Clock.Now);

    /// <summary>The nearest position at which the bot's team has recently seen an enemy. Null if there is none.</summary>
    public Vector3? FindSighting(AIController bot)
    {
        var (nearest, distance) = (default(Vector3?), float.PositiveInfinity);
        foreach (var (enemy, sighting) in _sightings)
        {
            if (enemy.IsGone || enemy.IsDestroyed || !bot.IsEnemy(enemy) || Clock.Now > sighting.At + SightingSeconds) continue;
            var away = Vector3.Distance(sighting.Place, bot.Node.Position);
            if (away < distance) (nearest, distance) = (sighting.Place, away);
        }
        return nearest;
    }

    public Vector3 ResolveRandomCheckPointPosition(AIController bot)
    {
        if (_checkpoints.Count == 0)
        {
            Log.Warn("No AICheckpoints on AIManager!");
            return bot.Node.Position;
        }
        var (best, most) = (bot.Node.Position, float.NegativeInfinity);
        for (var i = 0; i < MaxTries; i++)
        {
            var checkpoint = _checkpoints[Dice.NextInteger(0, _checkpoints.Count)];
            var place = GenerateRandomPositionAround(checkpoint.Node.Position, 0, checkpoint.Radius);
            KeepIfFarther(bot, place, ref best, ref most);
        }
        return best;
    }

    /// <summary>
    /// A position near an enemy that the bot's team has recently seen, or else near a random enemy that the bot hears. A checkpoint if no
    /// enemy is left.
    /// </summary>
    public Vector3 FindNewTargetPos(AIController bot)
    {
        var least = bot.settings.minDistanceToEnemy;
        if (FindSighting(bot) is { } place)
            return FindPlaceAround(bot, place, least, bot.settings.maxDistanceToEnemy);
        var enemies = 0;
        VehicleController? heard = null;
        foreach (var tank in _tankCtrls)
            if (!tank.IsDestroyed && bot.IsEnemy(tank) && Dice.NextInteger(0, ++enemies) == 0) heard = tank;
        if (heard == null) return ResolveRandomCheckPointPosition(bot);
        return FindPlaceAround(bot, heard.Node.Position, least, IsEndgame ? EndgameHearingErrorMetres : HearingErrorMetres);
    }

    public Vector3? FindPlaceNear(AIController bot, VehicleController? enemy)
    {
        if (enemy == null) return null;
        return FindPlaceAround(bot, enemy.Node.Position, bot.settings.minDistanceToEnemy, bot.settings.maxDistanceToEnemy);
    }

    /// <summary>A position beside or behind the enemy, as seen from the bot.</summary>
    public Vector3? FindFlank(AIController bot, VehicleController? enemy)
    {
        const float leastTurn = 0.9f, mostTurn = 2.2f;
        if (enemy == null) return null;
        var away = bot.Node.Position - enemy.Node.Position;
        var heading = MathF.Atan2(away.X, away.Z);
        var (best, most) = (bot.Node.Position, float.NegativeInfinity);
        for (var i = 0; i < MaxTries; i++)
        {
            var (sine, cosine) = MathF.SinCos(heading + (i % 2 == 0 ? 1 : -1) * Dice.NextFloat(leastTurn, mostTurn));
            var metres = Dice.NextFloat(bot.settings.minDistanceToEnemy, bot.settings.maxDistanceToEnemy);
            KeepIfFarther(bot, enemy.Node.Position + new Vector3(sine, 0, cosine) * metres, ref best, ref most);
        }
        return best;
    }

    /// <summary>
    /// A position hidden from the enemy. If there is none, or late in the battle, a position at the enemy's flank, because the bot should
    /// keep moving.
    /// </summary>
    public Vector3? FindCover(AIController bot, VehicleController? enemy)
    {
        if (enemy == null) return null;
        var hidden = IsEndgame ? null : FindHiddenPlace(bot.Node.Position, enemy);
        return hidden ?? FindFlank(bot, enemy);
    }

    /// <summary>The nearest position around a point that the enemy can't see. Null if there is none.</summary>
    public Vector3? FindHiddenPlace(Vector3 from, VehicleController enemy)
    {
        const int ways = 8;
        const float step = 12, height = 1.5f;
        if (Terrain.Active is not { } ground) return null;
        var eye = enemy.GetJointTurretPosition();
        var first = Dice.NextInteger(0, ways);
        for (var metres = step; metres <= 2 * step; metres += step)
            for (var i = 0; i < ways; i++)
            {
                var (sine, cosine) = MathF.SinCos((first + i) * MathF.Tau / ways);
                var place = from + new Vector3(sine, 0, cosine) * metres;
                place.Y = ground.HeightAt(place);
                if (!Pathfinder.IsFree(place)) continue;
                var look = place + new Vector3(0, height, 0) - eye;
                if (Rays.Raycast(eye, Vector3.Normalize(look), look.Length(), _coverMask, out _))
                    return place;
            }
        return null;
    }

    /// <summary>A random position at the same height, at least minDistance and at most maxDistance away.</summary>
    public static Vector3 GenerateRandomPositionAround(Vector3 refPosition, float minDistance, float maxDistance)
    {
        var (sine, cosine) = MathF.SinCos(Dice.NextFloat(0, MathF.Tau));
        return refPosition + new Vector3(cosine, 0, sine) * Dice.NextFloat(minDistance, maxDistance);
    }

    /// <summary>Layers that can hide a vehicle: the terrain and the fixed objects on it.</summary>
    private static readonly int _coverMask = 1 << GameLayerUtils.GetDefaultLayer() | Layers.DrawnMeshes;

    private Vector3 FindPlaceAround(AIController bot, Vector3 middle, float least, float most)
    {
        var (best, farthest) = (bot.Node.Position, float.NegativeInfinity);
        for (var i = 0; i < MaxTries; i++)
            KeepIfFarther(bot, GenerateRandomPositionAround(middle, least, most), ref best, ref farthest);
        return best;
    }

    /// <summary>
    /// Replaces the best position so far if the new one is farther from all teammates and their destinations. A position that isn't free
    /// counts as much closer.
    /// </summary>
    private void KeepIfFarther(AIController bot, Vector3 place, ref Vector3 best, ref float farthest)
    {
        var alone = float.MaxValue;
        foreach (var friend in _aiControllers)
        {
            if (friend == bot || friend.tankController is not { IsDestroyed: false } tank || bot.IsEnemy(tank)) continue;
            var away = Vector3.DistanceSquared(friend.Node.Position, place);
            var awayLater = Vector3.DistanceSquared(friend.pathTo, place);
            alone = Math.Min(alone, Math.Min(away, awayLater));
        }
        if (!Pathfinder.IsFree(place)) alone /= 100;
        if (alone > farthest) (best, farthest) = (place, alone);
    }
}
