using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Shows the terrain, light and fog of all maps, from a driver's view and from above.</summary>
public sealed class PalettesScene : VisualScene
{
    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 47 } };

    public override Node Build() => new("Palettes") { _camera };

    public override IEnumerator<Wait> Play()
    {
        foreach (var map in MapScenes.Designs)
        {
            var mapNode = map.BuildMap();
            Scenes.Root.Add(mapNode);
            yield return Wait.ForFrames(2);
            _camera.Place(new(254, Terrain.Active!.HeightAt(new(254, 0, 138)) + 5, 138), Rotations.FromAngles(new(3, 0, 0)));
            yield return TakeScreenshot(mapNode.Name);
            _camera.Place(new(256, 220, 40), Rotations.FromAngles(new(42, 0, 0)));
            yield return TakeScreenshot(mapNode.Name + "-above");
            mapNode.Destroy();
        }
    }
}
