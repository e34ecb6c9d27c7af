namespace Fenwaith.Content;

/// <summary>Images of vehicles for lists and cards, rendered from their models.</summary>
public static class VehiclePortraits
{
    private const int Width = 360, Height = 240;

    private static readonly Atmosphere _studioLight = new()
    {
        SunDirection = new(-0.5f, 0.75f, -0.6f),
        SunPower = 1.25f,
        SkyAmbientColor = 0xC4D4F0,
        GroundAmbientColor = 0x8A90A8,
        AmbientPower = 0.6f,
        RimLightPower = 0.8f,
    };

    private static readonly LazyCache<Tank, Picture> _imagesByVehicle = new();

    [Preparation("UNITS/0")]
    internal static void PreparePortrait(string path) => GetPortrait(path);

    [Resource("UNITS/0")]
    internal static Picture? GetPortrait(string path)
    {
        if (Tanks.All.FirstOrDefault(tank => tank.ImagePath == path) is not { } tank) return null;
        return _imagesByVehicle.Get(tank,
            () => RenderPortrait(VehicleShape.GetShape(VehicleTemplates.GetDesign(tank)).BuildModel(VehiclePaints.FriendColor)));
    }

    private static Picture RenderPortrait(Node vehicle)
    {
        vehicle.LocalAngles = new(0, 145, 0);
        return new ThumbnailRenderer(Width, Height).Render(vehicle, _studioLight, cameraPitch: 12);
    }
}
