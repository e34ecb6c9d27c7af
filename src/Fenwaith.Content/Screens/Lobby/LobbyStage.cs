namespace Fenwaith.Content;

/// <summary>The hangar as the lobby shows it: the vehicle that goes into battle stands above the words.</summary>
internal static class LobbyStage
{
    /// <summary>Degrees, towards the camera and a little to the right.</summary>
    private const float FacesFront = 143, StandRadius = 4.6f;

    /// <param name="aside">Metres from the vehicle to the middle of the picture, for a screen with a panel on its right.</param>
    public static Node Build(out LobbyVehicle vehicle, float aside = 0)
    {
        Atmosphere.Now = Hangar.Air;
        var camera = new Camera { IsMain = true };
        var lens = new CameraAspect { Camera = camera };
        vehicle = new() { Lens = lens };
        var place = new Node("VehiclePlace", at: new(0, Stands.Height, 0), turn: new(0, FacesFront, 0)) { vehicle };
        return new("Hangar")
        {
            new Node("Camera", at: new(aside, 1.9f, -15), turn: new(4.5f, 0, 0)) { camera, lens },
            Hall.Build(),
            Hangar.Rows(),
            Stands.Build(StandRadius, isLit: true).And(place),
        };
    }
}
