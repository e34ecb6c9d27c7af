namespace Fenwaith.Engine;

/// <summary>Window, drawing, sound and input. Without one the game runs the same, unseen and unheard.</summary>
public interface IPlatform : IDisposable
{
    /// <param name="width">Of the window, in pixels.</param>
    void Open(int width, int height);

    /// <summary>Passes on what came in since the last frame, through <see cref="GameHost.Press"/> and its neighbours.</summary>
    void Read(GameHost game);

    /// <summary>Gets a part of what a scene will show ready, while another one is seen. Called in each frame until all is there.</summary>
    /// <returns>Whether the scene can be shown at once.</returns>
    bool TakeIn(Node scene) => true;

    /// <summary>Draws and plays what is live.</summary>
    void Show(Stage stage);

    /// <summary>The screen as it was last drawn, as the bytes of a PNG file.</summary>
    byte[] Photo();

    /// <summary>Text to share with other programs; none: it stays inside the game.</summary>
    string? Clipboard
    {
        get => null;
        set { }
    }
}

/// <summary>What is live, in drawing order. One object, filled anew for each frame.</summary>
public sealed class Stage
{
    public List<Camera> Cameras { get; } = [];
    public List<Model> Models { get; } = [];
    public List<Light> Lights { get; } = [];
    public List<GroundShade> Shades { get; } = [];

    /// <summary>Those in the world; the others lie among the widgets.</summary>
    public List<Emitter> Emitters { get; } = [];

    /// <summary>Each screen layer followed by what lies on it.</summary>
    public List<Component> Widgets { get; } = [];

    /// <summary>Text that stands in the world.</summary>
    public List<Label> Writings { get; } = [];
    public List<Speaker> Speakers { get; } = [];

    internal void Clear()
    {
        Cameras.Clear();
        Models.Clear();
        Lights.Clear();
        Shades.Clear();
        Emitters.Clear();
        Widgets.Clear();
        Writings.Clear();
        Speakers.Clear();
    }
}
