namespace Fenwaith.Content;

/// <summary>The backdrop of each map: its sky and the land beyond the border. It can be shown long before the map is ready.</summary>
public static class MapBackdrops
{
    private const string PathPrefix = Net.BattleMap.ImageFolder;

    [Preparation(PathPrefix)]
    internal static void PrepareBackdrop(string path) => MapScenes.FindDesign(path[PathPrefix.Length..])?.PrepareBackdrop();

    [Resource(PathPrefix)]
    internal static Node? BuildBackdrop(string path)
    {
        if (MapScenes.FindDesign(path[PathPrefix.Length..]) is not { } design) return null;
        var camera = new Node("Camera", position: design.BackdropViewpoint) { new Camera { IsMain = true, FieldOfView = 50 } };
        return new("Vista") { new AtmosphereSetter { Design = design }, design.BuildBackdrop(), camera };
    }

    /// <summary>Sets the light when the backdrop is shown, not when its template is created.</summary>
    private sealed class AtmosphereSetter : Component
    {
        public required MapDesign Design { get; init; }
        public override void OnCreated() => Atmosphere.Current = Design.Atmosphere;
    }
}
