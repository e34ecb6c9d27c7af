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
    public void Low_graphics_hide_only_small_objects_without_colliders(string sceneName)
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        var qualityManager = MapScenes.BuildScene(sceneName).Get<QualityManager>()!;
        qualityManager.RefreshObjectsAccordingToQuality(isGameGfxLowQuality: true);
        List<Model> models = [];
        List<Collider> colliders = [];
        foreach (var node in qualityManager.highQualityParents)
        {
            Assert.False(node.IsOn);
            node.GetBelow(models);
            node.GetBelow(colliders);
        }
        Assert.NotEmpty(models);
        Assert.All(models, static model => Assert.InRange(model.DrawDistance, 0, Scenery.NearDistance));
        Assert.Empty(colliders);
    }

    [Theory, MemberData(nameof(MapNames))]
    public void Start_positions_are_unobstructed_hidden_from_the_enemy_and_connected_by_paths(string sceneName)
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        var map = MapScenes.FindDesign(sceneName)!;
        Scenes.Root.Add(map.BuildMap());
        game.Advance(0.1);
        var startPositions = StartPositions.Instance!;
        var pathfinder = new Pathfinder();
        var obstacleLayers = Layers.DefaultMask & ~(1 << Layers.GetNumber("Terrain"));
        List<string> problems = [];

        for (var group = 0; group < 2; group++)
        {
            startPositions.Setup(group);
            var (teamAStartNodes, teamBStartNodes) = (GetStartPositions(isTeamA: true), GetStartPositions(isTeamA: false));
            foreach (var startNode in teamAStartNodes.Concat(teamBStartNodes))
            {
                CheckFreeSpace(startNode.Position, 3.5f, $"{startNode.Name} of group {group}");
                // The first 31 metres must be clear, because the player's own vehicle may hide an obstacle from view.
                for (var metresAhead = 5; metresAhead <= 31; metresAhead++)
                    if (FindObstacle(startNode.Position + startNode.Forward * metresAhead) is { } obstacle)
                        problems.Add($"{obstacle.Node.Name} is {metresAhead} m in front of {startNode.Name} of group {group}");
            }
            foreach (var teamAStartNode in teamAStartNodes)
                foreach (var teamBStartNode in teamBStartNodes)
                    if (HasLineOfSight(teamAStartNode.Position, teamBStartNode.Position))
                        problems.Add($"{teamAStartNode.Name} sees {teamBStartNode.Name} in group {group}");
            if (pathfinder.FindPath(teamAStartNodes[0].Position, teamBStartNodes[0].Position).Count < 2)
                problems.Add($"no path between the sides of group {group}");
        }

        var objectives = map.BattlePositions!;
        List<Vector2> objectivePositions = [.. objectives.TeleportPads];
        if ((objectives.Flags ?? objectives.Bases) is var (ownFlag, enemyFlag)) objectivePositions.AddRange([ownFlag, enemyFlag]);
        foreach (var position in objectivePositions)
        {
            var objectivePosition = new Vector3(position.X, 0, position.Y);
            objectivePosition.Y = Terrain.Active!.HeightAt(objectivePosition);
            CheckFreeSpace(objectivePosition, 5, $"flag or pad {position}");
            var startPosition = startPositions.GetPositionForPlayer(isTeamA: true, 1)!.Position;
            if (pathfinder.FindPath(startPosition, objectivePosition).Count < 2)
                problems.Add($"no path to the flag or jump pad {position}");
        }

        List<Model> smallModels = []; // large objects may reach over a jump pad, because vehicles fit below them
        Scenes.Root.Find("Scenery")!.GetBelow(smallModels);
        smallModels.RemoveAll(static model => model.DrawDistance > Scenery.MediumDistance);
        foreach (var jumpPad in objectives.TeleportPads)
            if (smallModels.Exists(model => CoversPad(jumpPad, model)))
                problems.Add($"something is in the way on the jump pad {jumpPad}");

        List<Teleport> jumpPads = [];
        Scenes.Root.GetBelow(jumpPads);
        foreach (var jumpPad in jumpPads)
            for (var jumpIndex = 0; jumpIndex < 5; jumpIndex++)
                if (jumpPad.FindDestination() is not { } destination)
                    problems.Add($"the jump pad {jumpPad.Node.Position} has no destination");
                else if (!IsOnGround(destination))
                    problems.Add($"the destination {destination} of a jump pad isn't on the ground");
                else if (pathfinder.FindPath(destination, jumpPad.Node.Position).Count < 2)
                    problems.Add($"no path back from {destination}");
        Assert.Empty(problems);

        Collider? FindObstacle(Vector3 position)
        {
            List<Collider> nearbyColliders = [];
            position.Y = Terrain.Active!.HeightAt(position) + 3.3f;
            // Leaves room for the widest vehicles, which fly, and for the tallest ones, which walk.
            Rays.OverlapSphere(position, 2.8f, obstacleLayers, nearbyColliders);
            return nearbyColliders.Find(static obstacle => !obstacle.IsVolume);
        }

        static bool IsOnGround(Vector3 position) => MathF.Abs(position.Y - Terrain.Active!.HeightAt(position)) <= 0.1f;

        static bool CoversPad(Vector2 jumpPad, Model model) => model.Mesh!.Vertices
            .Any(vertex => Vector2.Distance(jumpPad, new(vertex.Position.X, vertex.Position.Z)) < TeleportPad.Radius);

        void CheckFreeSpace(Vector3 position, float radius, string name)
        {
            List<Collider> nearbyColliders = [];
            Rays.OverlapSphere(position + Vector3.UnitY * (radius + 0.5f), radius, Layers.All, nearbyColliders);
            nearbyColliders.RemoveAll(static obstacle => obstacle.Node.Get<Teleport>() != null || obstacle.Node.Get<CtbBase>() != null);
            if (nearbyColliders.Count > 0) problems.Add($"{nearbyColliders[0].Node.Name} stands at {name}");
            if (Terrain.Active!.NormalAt(position).Y < 0.94f) problems.Add($"{name} is steep");
        }
    }

    [Theory, MemberData(nameof(MapNames))]
    public void Enemy_start_positions_stay_hidden_during_the_first_seconds_of_driving(string sceneName)
    {
        const float durationSeconds = 8;
        const float speed = 13; // even the slowest vehicles of new players reach this speed
        const float checkInterval = 0.25f;
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        var map = MapScenes.FindDesign(sceneName)!;
        Scenes.Root.Add(map.BuildMap());
        game.Advance(0.1);
        var pathfinder = new Pathfinder();
        var mapCentre = new Vector3(MapDesign.Centre.X, 0, MapDesign.Centre.Y);
        List<string> problems = [];
        for (var group = 0; group < 2; group++)
        {
            StartPositions.Instance!.Setup(group);
            foreach (var isTeamA in new[] { true, false })
            {
                var enemies = GetStartPositions(!isTeamA);
                foreach (var startNode in GetStartPositions(isTeamA))
                {
                    Vector3[] path = [.. pathfinder.FindPath(startNode.Position, mapCentre)];
                    if (path.Length < 2) problems.Add($"group {group}: no path from {startNode.Name} to the middle");
                    for (var second = 0f; second <= durationSeconds && path.Length > 1; second += checkInterval)
                    {
                        var eyePosition = GetPointOnPath(path, second * speed);
                        if (enemies.FirstOrDefault(enemy => HasLineOfSight(eyePosition, enemy.Position)) is not { } visibleStart) continue;
                        problems.Add($"group {group}: {startNode.Name} sees {visibleStart.Name} after {second} s from {eyePosition:0}");
                        break;
                    }
                }
            }
        }
        Assert.Empty(problems);
    }

    [Fact]
    public void Guns_of_vehicles_in_the_jungle_river_are_above_the_water()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        Scenes.Root.Add(new Aztecs().BuildMap());
        game.Advance(0.1);
        var minHeight = float.MaxValue;
        for (var x = 0; x < Terrain.Active!.Width; x += 2)
            for (var z = 0; z < Terrain.Active.Length; z += 2)
                minHeight = MathF.Min(minHeight, Terrain.Active.HeightAt(new(x, 0, z)));
        var gunHeights = Tanks.All
            .Where(static tank => tank.Kind != VehicleKind.Flying)
            .Select(static tank => VehicleShape.GetShape(VehicleTemplates.GetDesign(tank)).MountPosition.Y);
        Assert.InRange(Liquid.Instance!.Level - minHeight, 0.5f, gunHeights.Min());
    }

    private static Vector3 GetPointOnPath(Vector3[] path, float distance)
    {
        var i = 0;
        while (i + 2 < path.Length && Vector3.Distance(path[i], path[i + 1]) is var segmentLength && distance > segmentLength)
        {
            distance -= segmentLength;
            i++;
        }
        var point = path[i] + Vector3.Normalize(path[i + 1] - path[i]) * distance;
        return point with { Y = Terrain.Active!.HeightAt(point) };
    }

    private static bool HasLineOfSight(Vector3 fromPosition, Vector3 toPosition)
    {
        var (eyePosition, targetPosition) = (fromPosition + Vector3.UnitY * 3, toPosition + Vector3.UnitY * 3);
        var distance = Vector3.Distance(eyePosition, targetPosition);
        return distance < MaxViewDistance
            && !Rays.Raycast(eyePosition, Vector3.Normalize(targetPosition - eyePosition), distance, Layers.DefaultMask, out _);
    }

    private static Node[] GetStartPositions(bool isTeamA) =>
        [.. Enumerable.Range(1, 7).Select(playerIndex => StartPositions.Instance!.GetPositionForPlayer(isTeamA, playerIndex)!)];
}
