namespace Fenwaith.Content;

/// <summary>Images of vehicles for lists and cards. They are rendered from the vehicles' models, seen from the front right.</summary>
public static class Portraits
{
    private const int Width = 360, Height = 240;

    private static readonly Atmosphere _studio = new()
    {
        ToSun = new(-0.5f, 0.75f, -0.6f),
        SunPower = 1.25f,
        AmbientUp = 0xC4D4F0,
        AmbientDown = 0x8A90A8,
        AmbientPower = 0.6f,
        RimLight = 0.8f,
    };

    private static readonly LazyCache<Tank, Picture> _vehicles = new();

    [Prepares("UNITS/0")]
    internal static void PrepareVehicle(string path) => OfVehicle(path);

    [Resource("UNITS/0")]
    internal static Picture? OfVehicle(string path)
    {
        if (Tanks.All.FirstOrDefault(tank => tank.PicturePath == path) is not { } tank) return null;
        return _vehicles.Get(tank,
            () => Render(VehicleShape.Of(VehicleTemplates.GetDesign(tank)).Build(Paints.Friend)));
    }

    private static Picture Render(Node thing)
    {
        thing.LocalAngles = new(0, 145, 0);
        return new ThumbnailRenderer(Width, Height).Render(thing, _studio, above: 12);
    }
}
