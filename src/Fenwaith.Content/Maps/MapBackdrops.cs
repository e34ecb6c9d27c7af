namespace Fenwaith.Content;

/// <summary>Scenes that show only the backdrop of a map. They appear long before the map itself is ready.</summary>
public static class MapBackdrops
{
    private const string PathPrefix = Net.BattleMap.ImageFolder;

    [Preparation(PathPrefix)]
    internal static void PrepareBackdrop(string path)
    {
        if (FindDesign(path) is { } design) Backdrop.Prepare(design);
    }

    [Resource(PathPrefix)]
    internal static Node? BuildBackdrop(string path)
    {
        const float cameraHeight = 6; // metres above the ground at the northern edge of the map
        if (FindDesign(path) is not { } design) return null;
        var (x, z) = (MapDesign.Centre.X, Ground.Size);
        var camera = new Node("Camera", position: new(x, design.GetHeight(x, z) + cameraHeight, z))
        {
            new Camera { IsMain = true, FieldOfView = 50 },
        };
        return new("Vista") { new AtmosphereSetter { Design = design }, Backdrop.Build(design), camera };
    }

    private static MapDesign? FindDesign(string path) => MapScenes.FindDesign(path[PathPrefix.Length..]);

    /// <summary>Sets the light when the backdrop is shown, not when its template is created.</summary>
    private sealed class AtmosphereSetter : Component
    {
        public required MapDesign Design { get; init; }
        public override void OnCreated() => Atmosphere.Current = Design.Atmosphere;
    }
}
