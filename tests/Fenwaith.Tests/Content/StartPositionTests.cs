using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class StartPositionTests
{
    /// <summary>The view distance of the best fully upgraded vehicle, in metres.</summary>
    private const float MaxViewDistance = 350;

    public static TheoryData<string> MapNames => [.. Maps.All.Select(static map => map.Scene)];

    [Theory, MemberData(nameof(MapNames))]
    public void Low_graphics_hide_only_small_objects_without_colliders(string scene)
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        var quality = MapScenes.Build(scene).Get<QualityManager>()!;
        quality.RefreshObjectsAccordingToQuality(isGameGfxLowQuality: true);
        List<Model> models = [];
        List<Collider> solids = [];
        foreach (var node in quality.highQualityParents)
        {
            Assert.False(node.IsOn);
            node.GetBelow(models);
            node.GetBelow(solids);
        }
        Assert.NotEmpty(models);
        Assert.All(models, static model => Assert.InRange(model.DrawDistance, 0, Scenery.Tiny));
        Assert.Empty(solids);
    }

    [Theory, MemberData(nameof(MapNames))]
    public void Start_positions_are_unobstructed_hidden_from_the_enemy_and_connected_by_paths(string scene)
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        var land = MapScenes.FindDesign(scene)!;
        Scenes.Root.Add(land.Build());
        game.Advance(0.1);
        var starts = StartPositions.Instance!;
        var ways = new Pathfinder();
        var things = Layers.Usual & ~(1 << Layers.GetNumber("Terrain"));
        List<string> faults = [];

        for (var group = 0; group < 2; group++)
        {
            starts.Setup(group);
            var (sideA, sideB) = (GetStartPositions(isTeamA: true), GetStartPositions(isTeamA: false));
            foreach (var start in sideA.Concat(sideB))
            {
                CheckOpen(start.Position, 3.5f, $"{start.Name} of group {group}");
                // The way must be clear for the first two seconds, because the player's own vehicle may hide an obstacle.
                for (var ahead = 5; ahead <= 31; ahead++)
                    if (InWay(start.Position + start.Forward * ahead) is { } thing)
                        faults.Add($"{thing.Node.Name} is {ahead} m in front of {start.Name} of group {group}");
            }
            foreach (var from in sideA)
                foreach (var to in sideB)
                    if (HasLineOfSight(from.Position, to.Position))
                        faults.Add($"{from.Name} sees {to.Name} in group {group}");
            if (ways.FindPath(sideA[0].Position, sideB[0].Position).Count < 2)
                faults.Add($"no path between the sides of group {group}");
        }

        var battle = land.Places!;
        List<Vector2> others = [.. battle.TeleportPads];
        if ((battle.Flags ?? battle.Bases) is var (ownFlag, enemyFlag)) others.AddRange([ownFlag, enemyFlag]);
        foreach (var place in others)
        {
            var at = new Vector3(place.X, 0, place.Y);
            at.Y = Terrain.Active!.HeightAt(at);
            CheckOpen(at, 5, $"flag or pad {place}");
            var home = starts.GetPositionForPlayer(isTeamA: true, 1)!.Position;
            if (ways.FindPath(home, at).Count < 2)
                faults.Add($"no path to the flag or jump pad {place}");
        }

        List<Model> small = []; // large objects may reach over a jump pad, because vehicles fit below them
        Scenes.Root.Find("Scenery")!.GetBelow(small);
        small.RemoveAll(static model => model.DrawDistance > Scenery.Small);
        foreach (var pad in battle.TeleportPads)
            if (small.Exists(model => LiesOn(pad, model))) faults.Add($"something is in the way on the jump pad {pad}");

        List<Teleport> pads = [];
        Scenes.Root.GetBelow(pads);
        foreach (var pad in pads)
            for (var jump = 0; jump < 5; jump++)
                if (pad.FindDestination() is not { } goal) faults.Add($"the jump pad {pad.Node.Position} has no destination");
                else if (!IsOnGround(goal)) faults.Add($"the destination {goal} of a jump pad isn't on the ground");
                else if (ways.FindPath(goal, pad.Node.Position).Count < 2) faults.Add($"no path back from {goal}");
        Assert.Empty(faults);

        Collider? InWay(Vector3 place)
        {
            List<Collider> near = [];
            place.Y = Terrain.Active!.HeightAt(place) + 3.3f;
            // Leaves room for the widest vehicles, which fly, and for the tallest, which walk.
            Rays.OverlapSphere(place, 2.8f, things, near);
            return near.Find(static thing => !thing.IsVolume);
        }

        static bool IsOnGround(Vector3 place) => MathF.Abs(place.Y - Terrain.Active!.HeightAt(place)) <= 0.1f;

        static bool LiesOn(Vector2 pad, Model model) => model.Mesh!.Vertices
            .Any(corner => Vector2.Distance(pad, new(corner.Position.X, corner.Position.Z)) < TeleportPad.Radius);

        void CheckOpen(Vector3 place, float metres, string name)
        {
            List<Collider> near = [];
            Rays.OverlapSphere(place + Vector3.UnitY * (metres + 0.5f), metres, Layers.All, near);
            near.RemoveAll(static thing => thing.Node.Get<Teleport>() != null || thing.Node.Get<CtbBase>() != null);
            if (near.Count > 0) faults.Add($"{near[0].Node.Name} stands at {name}");
            if (Terrain.Active!.NormalAt(place).Y < 0.94f) faults.Add($"{name} is steep");
        }
    }

    [Theory, MemberData(nameof(MapNames))]
    public void Enemy_start_positions_stay_hidden_during_the_first_seconds_of_driving(string scene)
    {
        const float seconds = 8;
        const float metresPerSecond = 13; // even the slowest vehicles of new players are this fast
        const float look = 0.25f;
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        var land = MapScenes.FindDesign(scene)!;
        Scenes.Root.Add(land.Build());
        game.Advance(0.1);
        var ways = new Pathfinder();
        var middle = new Vector3(MapDesign.Middle.X, 0, MapDesign.Middle.Y);
        List<string> faults = [];
        for (var group = 0; group < 2; group++)
        {
            StartPositions.Instance!.Setup(group);
            foreach (var isTeamA in new[] { true, false })
            {
                var enemies = GetStartPositions(!isTeamA);
                foreach (var start in GetStartPositions(isTeamA))
                {
                    Vector3[] way = [.. ways.FindPath(start.Position, middle)];
                    if (way.Length < 2) faults.Add($"group {group}: no path from {start.Name} to the middle");
                    for (var second = 0f; second <= seconds && way.Length > 1; second += look)
                    {
                        var eye = PointAlong(way, second * metresPerSecond);
                        if (enemies.FirstOrDefault(enemy => HasLineOfSight(eye, enemy.Position)) is not { } seen) continue;
                        faults.Add($"group {group}: {start.Name} sees {seen.Name} after {second} s from {eye:0}");
                        break;
                    }
                }
            }
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void Guns_of_vehicles_in_the_jungle_river_are_above_the_water()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        Scenes.Root.Add(new Aztecs().Build());
        game.Advance(0.1);
        var lowest = float.MaxValue;
        for (var x = 0; x < Terrain.Active!.Width; x += 2)
            for (var z = 0; z < Terrain.Active.Length; z += 2)
                lowest = MathF.Min(lowest, Terrain.Active.HeightAt(new(x, 0, z)));
        var guns = Tanks.All
            .Where(static tank => tank.Kind != VehicleKind.Flying)
            .Select(static tank => VehicleShape.Of(VehicleTemplates.GetDesign(tank)).MountPosition.Y);
        Assert.InRange(Liquid.Instance!.Level - lowest, 0.5f, guns.Min());
    }

    private static Vector3 PointAlong(Vector3[] way, float metres)
    {
        var i = 0;
        while (i + 2 < way.Length && Vector3.Distance(way[i], way[i + 1]) is var piece && metres > piece)
        {
            metres -= piece;
            i++;
        }
        var at = way[i] + Vector3.Normalize(way[i + 1] - way[i]) * metres;
        return at with { Y = Terrain.Active!.HeightAt(at) };
    }

    private static bool HasLineOfSight(Vector3 from, Vector3 to)
    {
        var (eye, aim) = (from + Vector3.UnitY * 3, to + Vector3.UnitY * 3);
        var metres = Vector3.Distance(eye, aim);
        return metres < MaxViewDistance
            && !Rays.Raycast(eye, Vector3.Normalize(aim - eye), metres, Layers.Usual, out _);
    }

    private static Node[] GetStartPositions(bool isTeamA) =>
        [.. Enumerable.Range(1, 7).Select(place => StartPositions.Instance!.GetPositionForPlayer(isTeamA, place)!)];
}
