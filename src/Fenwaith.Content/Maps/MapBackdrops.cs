namespace Fenwaith.Content;

/// <summary>
/// The backdrop of each map: its sky and the land beyond the border. It can be shown long before the map itself is ready.
/// </summary>
public static class MapBackdrops
{
    private const string Start = Net.BattleMap.PictureFolder;

    [Prepares(Start)]
    internal static void Prepare(string path) => MapScenes.FindDesign(path[Start.Length..])?.PrepareBackdrop();

    [Resource(Start)]
    internal static Node? Build(string path)
    {
        if (MapScenes.FindDesign(path[Start.Length..]) is not { } land) return null;
        var camera = new Node("Camera", at: land.BackdropViewpoint) { new Camera { IsMain = true, FieldOfView = 50 } };
        return new("Vista") { new AtmosphereSetter { Of = land }, land.BuildBackdrop(), camera };
    }

    /// <summary>Sets the light when the backdrop is shown. Creating the template must not change the light yet.</summary>
    private sealed class AtmosphereSetter : Component
    {
        public required MapDesign Of { get; init; }
        public override void Created() => Atmosphere.Current = Of.Air;
    }
}
