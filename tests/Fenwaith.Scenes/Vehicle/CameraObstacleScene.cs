using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Places vehicles in front of random map objects. The camera must make these objects see-through, and show the whole vehicle.
/// </summary>
public sealed class CameraObstacleScene : VisualScene
{
    /// <summary>Radius of the free space around the vehicle in metres.</summary>
    private const float Room = 2.6f;

    /// <summary>Minimum distance in metres between the vehicle and the object behind it.</summary>
    private const float Nearest = 3.5f;

    /// <summary>Maximum distance in metres between the vehicle and the object behind it.</summary>
    private const float Farthest = 7;

    private static readonly Tank[] _models = [Tanks.Mosquito, Tanks.Triton, Tanks.Hawker, Tanks.FatMary, Tanks.Lucipher];

    private readonly Random _chance = new(7);
    private readonly PlayerCamera _view = new();
    private readonly Node _place = new("Place");

    public override Node Build() => new(Name)
    {
        BattleEffects.Managers(),
        new Node("Camera") { new Camera { IsMain = true, FieldOfView = 50 }, _view, new OcclusionFader() },
        new Node("GameManager") { new GameManager(), new QualityManager() },
        BattleScreen.Build(MapScenes.Designs[0].Minimap),
        _place,
    };

    public override IEnumerator<Wait> Play()
    {
        foreach (var land in MapScenes.Designs)
        {
            var mapNode = land.Build();
            _place.Add(mapNode);
            yield return Wait.Frames(2);
            foreach (var model in _models)
            {
                var own = model.Make(FindPlaceBeforeObject(), heading: 0);
                own.isMine = own.isTeamA = true;
                yield return Wait.Frames(2);
                GameManager.Instance!.AddTankToPools(own);
                GameManager.Instance.SetupMyTank(own);
                _view.SetTarget(own.CameraTarget);
                GameGuiManager.Instance!.ActivateGunSight();
                yield return Wait.Seconds(1.5);
                yield return Photograph($"{land.GetType().Name}-{model.Name.Replace(' ', '-')}");
                own.Node.Destroy();
            }
            mapNode.Destroy();
            yield return Wait.Frames(2);
        }
    }

    /// <summary>Finds a free position with an upright object to the south of it.</summary>
    private Vector3 FindPlaceBeforeObject()
    {
        const float edge = 100, side = Ground.Size - 2 * edge, above = 1.5f, upright = 0.4f;
        var things = Layers.Usual & ~(1 << Layers.GetNumber("Terrain"));
        while (true)
        {
            var place = new Vector3(edge + side * _chance.NextSingle(), 0, edge + side * _chance.NextSingle());
            place.Y = Terrain.Active!.HeightAt(place) + above;
            if (Rays.SphereCast(place, Room, Vector3.UnitZ, Room, things, out _)) continue;
            if (!Rays.Raycast(place, -Vector3.UnitZ, Farthest, things, out var behind)) continue;
            if (behind.Distance > Nearest && MathF.Abs(behind.Normal.Y) < upright) return place;
        }
    }
}
