using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Places vehicles in front of random map objects. The camera must make these objects see-through, and show the whole vehicle.
/// </summary>
public sealed class CameraObstacleScene : VisualScene
{
    /// <summary>Radius of the free space around the vehicle in metres.</summary>
    private const float FreeRadius = 2.6f;

    /// <summary>Minimum distance in metres between the vehicle and the object behind it.</summary>
    private const float MinObstacleDistance = 3.5f;

    /// <summary>Maximum distance in metres between the vehicle and the object behind it.</summary>
    private const float MaxObstacleDistance = 7;

    private static readonly Tank[] _vehicleModels = [Tanks.Mosquito, Tanks.Triton, Tanks.Hawker, Tanks.FatMary, Tanks.Lucipher];

    private readonly Random _random = new(7);
    private readonly PlayerCamera _playerCamera = new();
    private readonly Node _mapParent = new("Place");

    public override Node Build() => new(Name)
    {
        BattleEffects.BuildManagers(),
        new Node("Camera") { new Camera { IsMain = true, FieldOfView = 50 }, _playerCamera, new OcclusionFader() },
        new Node("GameManager") { new GameManager(), new QualityManager() },
        BattleScreen.Build(MapScenes.Designs[0].MinimapImage),
        _mapParent,
    };

    public override IEnumerator<Wait> Play()
    {
        foreach (var map in MapScenes.Designs)
        {
            var mapNode = map.BuildMap();
            _mapParent.Add(mapNode);
            yield return Wait.ForFrames(2);
            foreach (var model in _vehicleModels)
            {
                var ownVehicle = model.CreateVehicle(FindPositionBeforeObstacle(), heading: 0);
                ownVehicle.isMine = ownVehicle.isTeamA = true;
                yield return Wait.ForFrames(2);
                GameManager.Instance!.Vehicles.Add(ownVehicle);
                GameManager.Instance.PlayerControls.Setup(ownVehicle);
                _playerCamera.Follow(ownVehicle.CameraTarget);
                GameGuiManager.Instance!.GunSights.ShowNormalSight();
                yield return Wait.ForSeconds(1.5);
                yield return TakeScreenshot($"{map.GetType().Name}-{model.Name.Replace(' ', '-')}");
                ownVehicle.Node.Destroy();
            }
            mapNode.Destroy();
            yield return Wait.ForFrames(2);
        }
    }

    /// <summary>Finds a free position with an upright object to the south of it.</summary>
    private Vector3 FindPositionBeforeObstacle()
    {
        const float margin = 100, areaSize = Ground.Size - 2 * margin, height = 1.5f, maxNormalY = 0.4f;
        var layerMask = Layers.DefaultMask & ~(1 << Layers.GetNumber("Terrain"));
        while (true)
        {
            var position = new Vector3(margin + areaSize * _random.NextSingle(), 0, margin + areaSize * _random.NextSingle());
            position.Y = Terrain.Active!.HeightAt(position) + height;
            if (Rays.SphereCast(position, FreeRadius, Vector3.UnitZ, FreeRadius, layerMask, out _)) continue;
            if (!Rays.Raycast(position, -Vector3.UnitZ, MaxObstacleDistance, layerMask, out var hit)) continue;
            if (hit.Distance > MinObstacleDistance && MathF.Abs(hit.Normal.Y) < maxNormalY) return position;
        }
    }
}
