using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BattlePlacesTests
{
    /// <summary>Metres that the best upgraded vehicle sees.</summary>
    private const float FarthestSight = 350;

    private static readonly Func<Land>[] _lands = [static () => new Desert(), static () => new Aztecs(), static () => new Arctic(), static () => new Volcano(), static () => new Mining()];

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Battles_begin_on_open_ground_out_of_sight_with_a_way_to_the_enemy(int number)
    {
        using var game = GameHost.Start(new GameOptions { Content = [typeof(Land).Assembly, typeof(StillToCome).Assembly] });
        var land = _lands[number]();
        Scenes.Root.Add(land.Build());
        game.Advance(0.1);
        var starts = StartPositions.Instance!;
        var ways = new WayFinder();
        List<string> faults = [];
        for (var group = 0; group < 2; group++)
        {
            starts.Setup(group);
            var (sideA, sideB) = (Side(isTeamA: true), Side(isTeamA: false));
            foreach (var place in sideA.Concat(sideB)) CheckOpen(place.Position, 3.5f, $"{place.Name} of group {group}");
            foreach (var from in sideA)
                foreach (var to in sideB)
                {
                    var (eye, aim) = (from.Position + Vector3.UnitY * 3, to.Position + Vector3.UnitY * 3);
                    if (Vector3.Distance(eye, aim) < FarthestSight && !Rays.First(eye, Vector3.Normalize(aim - eye), Vector3.Distance(eye, aim), Layers.Usual, out _)) faults.Add($"{from.Name} sees {to.Name} in group {group}");
                }
            if (ways.Find(sideA[0].Position, sideB[0].Position).Count < 2) faults.Add($"no way between the sides of group {group}");
        }
        var battle = land.Places!;
        List<Vector2> others = [.. battle.Pads];
        if (battle.Flags is var (ownFlag, enemyFlag)) others.AddRange([ownFlag, enemyFlag]);
        foreach (var place in others)
        {
            var at = new Vector3(place.X, 0, place.Y);
            at.Y = Terrain.Active!.HeightAt(at);
            CheckOpen(at, 5, $"flag or pad {place}");
            if (ways.Find(starts.GetPositionForPlayer(isTeamA: true, 1)!.Position, at).Count < 2) faults.Add($"no way to the flag or pad {place}");
        }
        List<Model> small = []; // large things would be in the way, unless they pass above
        Scenes.Root.Find("Scenery")!.GetBelow(small);
        small.RemoveAll(static model => model.Sight > Scenery.Small);
        foreach (var pad in battle.Pads)
            if (small.Exists(model => model.Mesh!.Corners.Any(corner => Vector2.Distance(pad, new(corner.Position.X, corner.Position.Z)) < TeleportPad.Radius)))
                faults.Add($"something grows or lies on the pad {pad}");
        List<Teleport> pads = [];
        Scenes.Root.GetBelow(pads);
        foreach (var pad in pads)
            for (var jump = 0; jump < 5; jump++)
                if (pad.FindPlace() is not { } goal) faults.Add($"nowhere to go from the pad {pad.Node.Position}");
                else if (ways.Find(goal, starts.GetPositionForPlayer(isTeamA: true, 1)!.Position).Count < 2) faults.Add($"no way back from {goal}");
        Assert.Empty(faults);

        void CheckOpen(Vector3 place, float metres, string name)
        {
            List<Collider> near = [];
            Rays.Around(place + Vector3.UnitY * (metres + 0.5f), metres, Layers.All, near);
            near.RemoveAll(static thing => thing.Node.Get<Teleport>() != null);
            if (near.Count > 0) faults.Add($"{near[0].Node.Name} stands at {name}");
            if (Terrain.Active!.NormalAt(place).Y < 0.94f) faults.Add($"{name} is steep");
        }

        Node[] Side(bool isTeamA) => [.. Enumerable.Range(1, 7).Select(place => starts.GetPositionForPlayer(isTeamA, place)!)];
    }
}
