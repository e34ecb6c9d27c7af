namespace Fenwaith.Game;

/// <summary>Scales and positions the images and text over the battle. Their sizes are designed for a screen height of 480 pixels.</summary>
public static partial class GuiUtils
{
    private const float ReferenceHeight = 480, ReferenceMiniMapSize = 192, ShadowDepth = 0.1f;

    public static float ScreenScale => Screen.Height < 1 ? 1 : Screen.Height / ReferenceHeight;
    public static float MiniMapSize => ReferenceMiniMapSize * ScreenScale;

    /// <summary>Returns the bounding rectangle of a node on the screen: its lower left corner and its size in pixels.</summary>
    public static (Vector2 Corner, Vector2 Size) GetScreenImageRectangle(Node image)
    {
        var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        for (var i = 0; i < 4; i++)
        {
            var corner = image.Area.Corner(i);
            (min, max) = (Vector2.Min(min, corner), Vector2.Max(max, corner));
        }
        return (min, max - min);
    }

    public static Vector3 GetScreenPointOfCenteredGuiTexture(Node image)
    {
        var (corner, size) = GetScreenImageRectangle(image);
        return new(corner + size * 0.5f, image.Position.Z);
    }

    /// <summary>Scales a label with the screen's height. Call this only once, because each call scales the label again.</summary>
    public static void ResizeGuiTextByScreen(ViewportText? text, float multiplier = 1)
    {
        if (text.OrNull() == null) return;
        text!.FontSize = (int)(text.FontSize * ScreenScale * multiplier);
        text.PixelOffset *= ScreenScale;
    }

    /// <summary>Adds a shadow to a label: a black copy behind it, shifted by one pixel to the right and down.</summary>
    public static Node? AddShadow(Node node)
    {
        if (node.Get<ViewportText>() is not { } text) return null;
        var shadow = new Node(node.Name + " shade", scale: node.LocalScale)
        {
            new ViewportText
            {
                Text = text.Text,
                FontSize = text.FontSize,
                PixelOffset = text.PixelOffset + new Vector2(1, -1),
                Color = Color.Black,
            },
        };
        node.Add(shadow);
        shadow.LocalRotation = node.LocalRotation;
        SetShadowPosition(node, shadow);
        return shadow;
    }

    public static void SetShadowPosition(Node owner, Node shadow) =>
        shadow.LocalPosition = new(0, 0, owner.LocalPosition.Z - ShadowDepth);

    public static void SetGuiTextText(Node? node, string newText)
    {
        if (node.OrNull() == null) Log.Warn("SetGuiTextText: node is null");
        else if (node!.Get<ViewportText>() is { } text) text.Text = newText;
        else Log.Warn($"SetGuiTextText: the text component of {node.Name} is null");
    }
}
