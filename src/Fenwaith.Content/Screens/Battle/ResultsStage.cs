namespace Fenwaith.Content;

/// <summary>The scene behind the results: the team's best vehicles in a desert, the player's in the centre.</summary>
public static class ResultsStage
{
    // In pixels, when the table in front of the stage lists the whole team.
    private const float PanelsHeight = 525;
    // In pixels, when the table lists only the player, who has left the battle early.
    private const float SinglePlayerPanelsHeight = 390;

    /// <summary>Positions, for vehicles of scale 1, and headings. They are to the left of the reward panel.</summary>
    private static readonly (float X, float Z, float Heading)[] _vehiclePositions = [(-2.2f, 0, 205), (2.9f, 5, 210), (-8.2f, 5, 150)];

    public static Node Build(GameStats stats, bool isLowQuality)
    {
        Atmosphere.Current = new();
        // the player first, then the best of the team
        var players = stats.GetMyTeamPlayersSortedByXP().OrderByDescending(static player => player.IsMine).Take(_vehiclePositions.Length);
        VehicleDesign[] vehicles = [.. players.Select(static player => VehicleTemplates.GetDesign(Tanks.Get(player.TankId)))];
        // The vehicles of the others are sorted by height, because the headline would cover a tall vehicle in the last position.
        vehicles = [.. vehicles.Take(1), .. vehicles.Skip(1).OrderByDescending(GetHeight)];
        var scales = vehicles.Select(static vehicle => vehicle.Scale);
        // the list is empty for players who leave early, because they don't have a team yet
        var maxScale = scales.DefaultIfEmpty(1).Max();
        var camera = new Camera { IsMain = true, FieldOfView = 44, IsCloseUp = true, IsLowQuality = isLowQuality };
        var panelsHeight = stats.GameResult == GameResultEnum.NA ? SinglePlayerPanelsHeight : PanelsHeight;
        var groundMaterial = new Material(MaterialKind.Ground, Color.White);
        var stage = new Node("Stage")
        {
            new Node("Land") { new Model { Mesh = DesertBackdrop.Ground.Value, Materials = { groundMaterial } } },
            new Node("Rocks") { new Model { Mesh = DesertBackdrop.Scenery.Value } },
            new Node("Camera") { camera, new ResultsCamera { Camera = camera, Scale = maxScale, PanelsHeight = panelsHeight } },
        };
        foreach (var (vehicle, (x, z, heading)) in vehicles.Zip(_vehiclePositions))
            stage.Add(BuildVehicle(vehicle, new Vector3(x, 0, z) * maxScale, heading));
        return stage;
    }

    private static Node BuildVehicle(VehicleDesign design, Vector3 position, float heading)
    {
        var vehicle = VehicleShape.GetShape(design).BuildModel(VehiclePaints.FriendColor);
        vehicle.LocalPosition += position + new Vector3(0, GetFlyingHeight(design), 0);
        vehicle.LocalAngles = new(0, heading, 0);
        return vehicle;
    }

    private static float GetFlyingHeight(VehicleDesign design) => design.Kind == VehicleKind.Flying ? 2 : 0;

    private static float GetHeight(VehicleDesign design) => VehicleShape.GetShape(design).Bounds.Max.Y + GetFlyingHeight(design);
}
