namespace Fenwaith.Platform;

/// <summary>Draws text that is part of the world, such as signs. The camera projects the corners of each letter.</summary>
internal sealed class WorldTextPainter(WidgetSurface surface)
{
    /// <summary>Height of the lines in the texture atlas, in pixels, from which they are stretched to their size in the window.</summary>
    private const int MinLineHeight = 16, LineHeightAtZoom1 = 48;
    private const float MinDepth = 0.1f; // points that are nearer to the camera, in metres, can't be projected

    public void Draw(Label label, Camera camera)
    {
        if (label.Color.A <= 0) return;
        var layout = label.Layout;
        var lineHeight = (int)MathF.Max(MinLineHeight, MathF.Round(LineHeightAtZoom1 * surface.Viewport.Zoom));
        var unitsPerPixel = layout.LineHeight / lineHeight;
        var leftFraction = label.Alignment.GetSpaceFraction(); // fraction of each line that is left of the node
        foreach (ref readonly var letter in layout.Letters)
        {
            var sprite = surface.Atlas.GetLetter(letter.Weight, lineHeight, letter.Character);
            if (sprite.IsEmpty) continue;
            var left = letter.X - layout.LineWidths[letter.Line] * leftFraction + sprite.Offset.X * unitsPerPixel;
            var top = layout.Size.Y / 2 - letter.Line * layout.LineHeight - sprite.Offset.Y * unitsPerPixel;
            var (right, bottom) = (left + sprite.Area.Width * unitsPerPixel, top - sprite.Area.Height * unitsPerPixel);
            var (topLeft, bottomLeft) = (Project(left, top), Project(left, bottom));
            var (bottomRight, topRight) = (Project(right, bottom), Project(right, top));
            var minDepth = MathF.Min(MathF.Min(topLeft.Z, bottomLeft.Z), MathF.Min(bottomRight.Z, topRight.Z));
            var isInFrontOfCamera = minDepth > MinDepth;
            if (!isInFrontOfCamera) return; // the text reaches behind the camera, so it is about to leave the screen
            var corners = new Corners(ToWindow(topLeft), ToWindow(bottomLeft), ToWindow(bottomRight), ToWindow(topRight));
            surface.AddSprite(sprite, corners, WidgetSurface.PackColor(TextPainter.GetColor(letter, label.Color)));
        }

        // The depth is in z.
        Vector3 Project(float x, float y) => camera.ToScreen(label.Node.ToWorld(new(x, y, 0)));
    }

    private Vector2 ToWindow(Vector3 screenPoint) => surface.ToWindow(new(screenPoint.X, screenPoint.Y));
}
