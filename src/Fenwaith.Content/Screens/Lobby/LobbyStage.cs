namespace Fenwaith.Content;

/// <summary>The scene behind the lobby: the hangar with the vehicle that the player takes into battle.</summary>
internal static class LobbyStage
{
    private const float FrontHeading = 143; // in degrees. The vehicle faces the camera and a little to the right
    private const float StandRadius = 4.6f;

    /// <param name="cameraOffset">Metres by which the camera is moved sideways, for screens with a panel on the right.</param>
    public static (Node Stage, LobbyVehicle Vehicle) Build(float cameraOffset = 0)
    {
        Atmosphere.Current = Hangar.HangarAtmosphere;
        var camera = new Camera { IsMain = true };
        var cameraAspect = new CameraAspect { Camera = camera };
        var vehicle = new LobbyVehicle { CameraAspect = cameraAspect };
        var vehicleNode = new Node("VehiclePlace", position: new(0, Stands.Height, 0), rotation: new(0, FrontHeading, 0)) { vehicle };
        var stage = new Node("Hangar")
        {
            new Node("Camera", position: new(cameraOffset, 1.9f, -15), rotation: new(4.5f, 0, 0)) { camera, cameraAspect },
            Hall.Build(),
            Hangar.BuildBackgroundVehicles(),
            Stands.Build(StandRadius, isLit: true).WithChildren(vehicleNode),
        };
        return (stage, vehicle);
    }
}
