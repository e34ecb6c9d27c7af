namespace Fenwaith.Platform;

/// <summary>A point in window pixels with a packed colour; see <see cref="WidgetSurface.PackColor"/>.</summary>
internal readonly record struct ColorPoint(Vector2 Position, uint Color);

/// <summary>The corners of a widget or an image in window pixels. It may be turned.</summary>
internal readonly record struct Corners(Vector2 TopLeft, Vector2 BottomLeft, Vector2 BottomRight, Vector2 TopRight)
{
    public Vector2 WidthVector => TopRight - TopLeft;
    public Vector2 HeightVector => BottomLeft - TopLeft;

    /// <param name="x">0 for the left side, 1 for the right side.</param>
    /// <param name="y">0 for the upper side, 1 for the lower side.</param>
    public Vector2 GetPoint(float x, float y) => TopLeft + WidthVector * x + HeightVector * y;
}

/// <summary>Collects what is drawn for the widgets, and converts their positions to window pixels.</summary>
internal sealed class WidgetSurface
{
    public WidgetSurface()
    {
        Atlas = new(drawQueuedQuads: Quads.DrawQueued); // the atlas does this before it is cleared
        Quads.Drawing += Atlas.Texture.Prepare; // to send new images to the graphics card
    }

    public QuadBatch Quads { get; } = new();
    public TextureAtlas Atlas { get; }
    public Viewport Viewport { get; set; }

    public static uint PackColor(Color color) => BlendedTriangles.PackColor(color, color.A);

    public static bool IsUpright(Node node) => MathF.Abs(node.Rotation.Z) < 1e-4f;

    public Vector2 ToWindow(Vector2 logicalPixel) => new(
        Viewport.X + logicalPixel.X * Viewport.Zoom,
        Viewport.Y + (Screen.Height - logicalPixel.Y) * Viewport.Zoom);

    /// <summary>Converts a marker's position to window pixels.</summary>
    /// <param name="node">The marker's node. Its position is a fraction of the screen, from 0 to 1.</param>
    public Vector2 GetMarkerPosition(Node node, Vector2 offset) =>
        ToWindow(new Vector2(node.Position.X * Screen.Width, node.Position.Y * Screen.Height) + offset);

    /// <summary>Returns the number of window pixels per local unit of a widget.</summary>
    public float GetScale(Node node) => node.WorldScale.X * Viewport.Zoom;

    /// <summary>Returns the upper left and the lower right corner of a widget in window pixels.</summary>
    public (Vector2 TopLeft, Vector2 BottomRight) GetBox(Node node) =>
        (ToWindow(node.Area.TopLeft), ToWindow(node.Area.BottomRight));

    public Corners GetCorners(Node node)
    {
        var area = node.Area;
        return new(
            ToWindow(area.TopLeft), ToWindow(area.BottomLeft),
            ToWindow(area.BottomRight), ToWindow(area.TopRight));
    }

    /// <summary>Adds a quad without an image. It uses a white pixel of the atlas, to join the same batch.</summary>
    public void AddPlainQuad(in ColorPoint a, in ColorPoint b, in ColorPoint c, in ColorPoint d)
    {
        Quads.UseTexture(Atlas.Texture.Id);
        var whitePixel = Atlas.Texture.WhitePixel;
        Quads.Add(
            new(a.Position, whitePixel, a.Color), new(b.Position, whitePixel, b.Color),
            new(c.Position, whitePixel, c.Color), new(d.Position, whitePixel, d.Color));
    }

    public void AddPlainQuad(in Corners corners, uint color) => AddPlainQuad(
        new(corners.TopLeft, color), new(corners.BottomLeft, color),
        new(corners.BottomRight, color), new(corners.TopRight, color));

    public void AddSprite(in Sprite sprite, Vector2 position, uint color)
    {
        var (right, bottom) = (position.X + sprite.Area.Width, position.Y + sprite.Area.Height);
        var corners = new Corners(position, new(position.X, bottom), new(right, bottom), new(right, position.Y));
        AddSprite(sprite, corners, color);
    }

    public void AddSprite(in Sprite sprite, in Corners corners, uint color)
    {
        var (x, y, width, height) = (sprite.Area.X, sprite.Area.Y, sprite.Area.Width, sprite.Area.Height);
        var texture = Atlas.Texture;
        Quads.UseTexture(texture.Id);
        Quads.Add(
            new(corners.TopLeft, texture.ToTextureCoordinates(x, y), color),
            new(corners.BottomLeft, texture.ToTextureCoordinates(x, y + height), color),
            new(corners.BottomRight, texture.ToTextureCoordinates(x + width, y + height), color),
            new(corners.TopRight, texture.ToTextureCoordinates(x + width, y), color));
    }
}
