using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>The desert from above and from the places where battles begin.</summary>
public sealed class DesertScene : VisualScene
{
    private readonly Desert _land = new();
    private Node _camera = null!, _map = null!;

    public override Node Build()
    {
        var scene = new Node("Desert") { _land.Build() };
        scene.Add(_camera = new Node("Camera") { new Camera { IsMain = true, FieldOfView = 50 } });
        scene.Add(_map = new Node("Screen") { new ScreenLayer(), new Node("Map", size: new(700, 700)) { new Image { Picture = _land.FromAbove } } });
        return scene;
    }

    public override IEnumerator<Wait> Play()
    {
        yield return Photograph("map");
        _map.IsOn = false;
        foreach (var (name, x, z, heading) in new[] { ("south", 256f, 40f, 0f), ("north", 256f, 470f, 180f), ("west", 42f, 256f, 90f), ("east", 470f, 256f, -90f), ("middle", 256f, 150f, 0f), ("edge", 460f, 460f, 45f) })
        {
            var ground = Terrain.Active!;
            _camera.Place(new Vector3(x, ground.HeightAt(new(x, 0, z)) + 6, z), Turns.FromAngles(new(4, heading, 0)));
            yield return Photograph(name);
        }
    }
}
