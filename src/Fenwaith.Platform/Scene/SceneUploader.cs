using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>
/// Sends the meshes and textures of the next scene to the graphics card, a few per frame, while another scene is visible.
/// </summary>
internal sealed class SceneUploader(GpuCache memory)
{
    private const double SecondsPerFrame = 0.006;

    private readonly List<Model> _models = [];
    private readonly List<Image> _images = [];
    private Node? _scene;

    /// <returns>Whether everything in the scene has been sent.</returns>
    public bool UploadPart(Node scene)
    {
        if (scene != _scene) BeginScene(scene);
        var end = Raylib.GetTime() + SecondsPerFrame;
        while (Raylib.GetTime() < end)
        {
            if (_models.Count > 0) Upload(TakeLast(_models));
            else if (_images.Count == 0) return true;
            else if (TakeLast(_images).Picture is { } picture) memory.Get(picture);
        }
        return false;
    }

    private void BeginScene(Node scene)
    {
        _scene = scene;
        _models.Clear();
        _images.Clear();
        scene.GetBelow(_models);
        scene.GetBelow(_images);
    }

    private static T TakeLast<T>(List<T> list)
    {
        var last = list[^1];
        list.RemoveAt(list.Count - 1);
        return last;
    }

    private void Upload(Model model)
    {
        if (model.Mesh != null) memory.Get(model.Mesh);
        foreach (var (_, mesh) in model.Lods) memory.Get(mesh);
        foreach (var material in model.Materials)
            if (material.GetPicture("_MainTex") is { } picture) memory.Get(picture);
    }
}
