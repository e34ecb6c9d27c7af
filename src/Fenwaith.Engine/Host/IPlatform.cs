namespace Fenwaith.Engine;

/// <summary>Window, graphics, sound and input. The game runs the same without them, for example in tests.</summary>
public interface IPlatform : IDisposable
{
    void Open(int width, int height);

    /// <summary>Shows what was drawn, waits until the next frame is due, and reports its input.</summary>
    void FinishFrame(GameHost game);

    /// <summary>Prepares part of an upcoming scene for drawing. Called in each frame until everything is ready.</summary>
    /// <returns>Whether the scene can be shown without a delay.</returns>
    bool PrepareScene(Node scene) => true;
    void Draw(Stage stage);

    /// <summary>Returns a screenshot of the last frame as a PNG file.</summary>
    byte[] TakeScreenshot();

    /// <summary>Text on the system clipboard. Without a clipboard, this is null, and setting it does nothing.</summary>
    string? Clipboard
    {
        get => null;
        set { }
    }
}

/// <summary>Everything that is drawn or played in a frame, in drawing order. The same object is reused for each frame.</summary>
public sealed class Stage
{
    public List<Camera> Cameras { get; } = [];
    public List<Model> Models { get; } = [];
    public List<Light> Lights { get; } = [];
    public List<BlobShadow> BlobShadows { get; } = [];

    /// <summary>Particle emitters in the world. Those on the screen are in <see cref="Widgets"/>.</summary>
    public List<Emitter> Emitters { get; } = [];
    public List<Component> Widgets { get; } = [];
    public List<Label> WorldLabels { get; } = [];
    public List<Speaker> Speakers { get; } = [];

    internal void Clear()
    {
        Cameras.Clear();
        Models.Clear();
        Lights.Clear();
        BlobShadows.Clear();
        Emitters.Clear();
        Widgets.Clear();
        WorldLabels.Clear();
        Speakers.Clear();
    }
}
