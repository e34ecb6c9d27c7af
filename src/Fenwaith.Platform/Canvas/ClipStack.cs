namespace Fenwaith.Platform;

/// <summary>Clips what is drawn to the innermost of several nested boxes. Positions are in window pixels, with y down.</summary>
internal sealed class ClipStack
{
    private readonly Stack<(Vector2 TopLeft, Vector2 BottomRight)> _boxes = [];

    public void Push(Vector2 topLeft, Vector2 bottomRight)
    {
        if (_boxes.TryPeek(out var outerBox))
        {
            topLeft = Vector2.Max(topLeft, outerBox.TopLeft);
            bottomRight = Vector2.Min(bottomRight, outerBox.BottomRight);
        }
        _boxes.Push((topLeft, bottomRight));
        Apply();
    }

    public void Pop()
    {
        _boxes.Pop();
        Apply();
    }

    /// <summary>Whether anything between two y positions is visible.</summary>
    public bool ShowsRange(float top, float bottom) =>
        !_boxes.TryPeek(out var box) || (bottom > box.TopLeft.Y && top < box.BottomRight.Y);

    private void Apply()
    {
        if (!_boxes.TryPeek(out var box))
        {
            Rlgl.DisableScissorTest();
            return;
        }
        var (left, top) = ((int)MathF.Round(box.TopLeft.X), (int)MathF.Round(box.TopLeft.Y));
        var width = Math.Max(0, (int)MathF.Round(box.BottomRight.X) - left);
        var height = Math.Max(0, (int)MathF.Round(box.BottomRight.Y) - top);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(left, Raylib.GetRenderHeight() - top - height, width, height); // OpenGL counts from the lower edge
    }
}
