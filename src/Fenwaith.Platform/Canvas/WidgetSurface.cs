using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>
/// What all widgets are drawn on: collects quads with the images in the atlas for the window, and converts the positions of widgets to
/// window pixels.
/// </summary>
internal sealed class WidgetSurface
{
    public WidgetSurface()
    {
        Atlas = new(Quads.Draw);
        Quads.BeforeDraw += Atlas.Texture.Prepare;
    }

    public QuadBatch Quads { get; } = new();
    public TextureAtlas Atlas { get; }
    public Viewport Viewport { get; set; }

    public static uint PackColor(Color color) => BlendedTriangles.PackColor(color, color.A);

    public static bool IsUpright(Node node) => MathF.Abs(node.Rotation.Z) < 1e-4f;

    public Vector2 ToWindow(Vector2 logicalPixel) => new(
        Viewport.X + logicalPixel.X * Viewport.Zoom,
        Viewport.Y + (Screen.Height - logicalPixel.Y) * Viewport.Zoom);

    /// <summary>
    /// Converts a node's relative position on the screen (0 to 1) to window pixels, and adds an offset in logical pixels.
    /// </summary>
    public Vector2 ViewportToWindow(Node node, Vector2 offset) =>
        ToWindow(new Vector2(node.Position.X * Screen.Width, node.Position.Y * Screen.Height) + offset);

    /// <summary>Returns the number of window pixels per local unit of a widget.</summary>
    public float GetScale(Node node) => node.WorldScale.X * Viewport.Zoom;

    /// <summary>Returns the upper left and the lower right corner of a widget in window pixels.</summary>
    public (Vector2 TopLeft, Vector2 BottomRight) GetBox(Node node) => (ToWindow(node.Area.TopLeft), ToWindow(node.Area.BottomRight));

    /// <summary>Returns all corners of a widget in window pixels, counter-clockwise from the upper left one.</summary>
    public (Vector2 A, Vector2 B, Vector2 C, Vector2 D) GetCorners(Node node)
    {
        var area = node.Area;
        return (ToWindow(area.TopLeft), ToWindow(area.BottomLeft), ToWindow(area.BottomRight), ToWindow(area.TopRight));
    }

    /// <summary>Draws a quad without a texture. Its colours are packed; see <see cref="PackColor"/>.</summary>
    public void AddPlainQuad(Vector2 a, uint colorA, Vector2 b, uint colorB, Vector2 c, uint colorC, Vector2 d, uint colorD)
    {
        Quads.Use(Atlas.Texture.Id);
        var whitePixel = Atlas.Texture.WhitePixel;
        Quads.Add(new(a, whitePixel, colorA), new(b, whitePixel, colorB), new(c, whitePixel, colorC), new(d, whitePixel, colorD));
    }

    public void AddSprite(in Sprite sprite, Vector2 position, uint color)
    {
        var (right, bottom) = (position.X + sprite.Area.Width, position.Y + sprite.Area.Height);
        AddSprite(sprite, position, new(position.X, bottom), new(right, bottom), new(right, position.Y), color);
    }

    public void AddSprite(in Sprite sprite, Vector2 a, Vector2 b, Vector2 c, Vector2 d, uint color)
    {
        var (x, y, width, height) = (sprite.Area.X, sprite.Area.Y, sprite.Area.Width, sprite.Area.Height);
        var texture = Atlas.Texture;
        Quads.Use(texture.Id);
        Quads.Add(
            new(a, texture.ToTextureCoordinates(x, y), color),
            new(b, texture.ToTextureCoordinates(x, y + height), color),
            new(c, texture.ToTextureCoordinates(x + width, y + height), color),
            new(d, texture.ToTextureCoordinates(x + width, y), color));
    }
}
