namespace Fenwaith.Platform;

/// <summary>What a shape is drawn to: the window, or a mask that is stored in the texture atlas.</summary>
internal readonly struct ShapeTarget(WidgetSurface surface, Mask? mask = null)
{
    public void AddQuad(in ColorPoint a, in ColorPoint b, in ColorPoint c, in ColorPoint d)
    {
        if (mask == null)
        {
            surface.AddPlainQuad(a, b, c, d);
            return;
        }
        mask.Add(a, b, c);
        mask.Add(a, c, d);
    }
}
