namespace Fenwaith.Content;

/// <summary>The scene behind the lobby: the hangar with the vehicle that the player takes into battle.</summary>
internal static class LobbyStage
{
    /// <summary>Heading of the vehicle in degrees. It faces the camera and a little to the right.</summary>
    private const float FrontHeading = 143;
    private const float StandRadius = 4.6f;

    /// <param name="aside">Metres by which the camera is moved sideways, for screens with a panel on the right.</param>
    public static Node Build(out LobbyVehicle vehicle, float aside = 0)
    {
        Atmosphere.Current = Hangar.Air;
        var camera = new Camera { IsMain = true };
        var lens = new CameraAspect { Camera = camera };
        vehicle = new() { Lens = lens };
        var place = new Node("VehiclePlace", at: new(0, Stands.Height, 0), turn: new(0, FrontHeading, 0)) { vehicle };
        return new("Hangar")
        {
            new Node("Camera", at: new(aside, 1.9f, -15), turn: new(4.5f, 0, 0)) { camera, lens },
            Hall.Build(),
            Hangar.Rows(),
            Stands.Build(StandRadius, isLit: true).And(place),
        };
    }
}
