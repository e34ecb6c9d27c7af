namespace Fenwaith.Engine;

/// <summary>
/// Scrolls content that is longer than its node, with the mouse wheel or by dragging the content or the scroll bar. New content doesn't
/// move what the player is looking at. The content is below this node, usually inside a <see cref="Clip"/>.
/// </summary>
public sealed class ScrollArea : Widget
{
    // In units of the screen: one notch of the wheel, the distance from which a press counts as a drag, and the length of the shortest bar.
    private const float WheelStep = 90, DragFrom = 8, ShortestBar = 44;
    private const float GlideSeconds = 0.06f, ThrowSeconds = 0.16f;

    private Node? _hung;
    private float? _wanted;
    private float _at, _goal, _most, _length, _speed, _grabbedAt;
    private Vector2 _grabbed;
    private bool _isBarHeld;

    public Node? Content { get; set; }

    /// <summary>The scroll bar. It can be dragged, and is hidden when all of the content is visible.</summary>
    public Node? Bar { get; set; }

    /// <summary>A hint that is shown while there is more content after the visible part.</summary>
    public Node? More { get; set; }

    /// <summary>Whether it scrolls horizontally.</summary>
    public bool IsAcross { get; set; }

    /// <summary>Whether new content is added at the start, as in a chat with the newest line on top.</summary>
    public bool GrowsAtStart { get; set; }

    /// <summary>Scroll position: y is 1 at the top, x is 0 at the left. It can be set before there is any content.</summary>
    public Vector2 Place
    {
        get
        {
            var share = _wanted ?? (_most > 0 ? _at / _most : 0);
            return IsAcross ? new(share, 1) : new(0, 1 - share);
        }
        set => _wanted = Math.Clamp(IsAcross ? value.X : 1 - value.Y, 0, 1);
    }

    /// <summary>Whether the content is longer than the visible part.</summary>
    public bool CanMove => _most > 0;

    /// <summary>Scrolled distance in local units.</summary>
    internal float At => _at;
    internal bool IsDragged { get; private set; }

    /// <summary>Whether the player is dragging the content, or it is still moving from the wheel or a swipe.</summary>
    internal bool IsTurned { get; private set; }

    private int Axis => IsAcross ? 0 : 1;
    private float View => Node.Area.Size[Axis];

    internal override void WentLive()
    {
        base.WentLive();
        Widgets.Scrolling.Add(this);
    }

    internal override void WentOff()
    {
        base.WentOff();
        Widgets.Scrolling.Remove(this);
    }

    /// <summary>Scrolls as far as needed to show a part of the content.</summary>
    public void Reveal(Node part)
    {
        var (high, low) = (Node.ToLocal(new(part.Area.Corner(1), 0)), Node.ToLocal(new(part.Area.Corner(3), 0)));
        var (corner, size) = (-Node.Area.Pivot * Node.Area.Size, Node.Area.Size);
        var (before, behind) = IsAcross
            ? (corner.X - high.X, low.X - corner.X - size.X)
            : (high.Y - corner.Y - size.Y, corner.Y - low.Y);
        if (before > 0) GoTo(_at - before);
        else if (behind > 0) GoTo(_at + behind);
    }

    // ---- input ----

    internal void Turn(float turns) => GoTo(_goal - turns * WheelStep);

    internal void Grab(Vector2 pointer, Node part)
    {
        _grabbed = pointer;
        _grabbedAt = _goal = _at;
        _speed = 0;
        IsDragged = _isBarHeld = false;
        for (var node = part; node != null && !_isBarHeld; node = node.Parent) _isBarHeld = node == Bar;
    }

    /// <returns>Whether the pointer has moved far enough for a drag, so that its release is no click.</returns>
    internal bool Drag(Vector2 pointer)
    {
        var way = (pointer - _grabbed) / Node.WorldScale.X;
        var moved = IsAcross ? -way.X : way.Y;
        if (!IsDragged && MathF.Abs(moved) < DragFrom) return false;
        IsDragged = true;
        var before = _at;
        var wanted = _isBarHeld ? _grabbedAt - moved * _most / MathF.Max(1, View - BarLength) : _grabbedAt + moved;
        _at = _goal = Math.Clamp(wanted, 0, _most);
        if (Clock.SteadyDelta > 0) _speed = float.Lerp(_speed, (_at - before) / Clock.SteadyDelta, 0.5f);
        return true;
    }

    internal void LetGo()
    {
        if (IsDragged && !_isBarHeld) GoTo(_at + _speed * ThrowSeconds);
        IsDragged = false;
    }

    private void GoTo(float at) => _goal = Math.Clamp(at, 0, _most);

    // ---- once a frame ----

    /// <summary>Moves smoothly to where the wheel or a swipe has sent the content.</summary>
    internal void Glide()
    {
        IsTurned = IsDragged || _at != _goal;
        if (_at == _goal) return;
        _at = float.Lerp(_goal, _at, MathF.Exp(-Clock.SteadyDelta / GlideSeconds));
        if (MathF.Abs(_at - _goal) < 0.5f) _at = _goal;
    }

    /// <summary>Adapts to the sizes of the new layout.</summary>
    internal void Follow()
    {
        if (Content is not { IsGone: false } content) return;
        if (_hung != content) Hang(content);
        var length = content.Area.Size[Axis];
        if (GrowsAtStart && _at > 0 && _length > 0)
        {
            var grown = length - _length;
            (_at, _goal, _grabbedAt) = (_at + grown, _goal + grown, _grabbedAt + grown);
        }
        (_length, _most) = (length, MathF.Max(0, length - View));
        if (_wanted is { } share) _at = _goal = share * _most;
        if (length > 0 && View > 0) _wanted = null;
        (_at, _goal) = (Math.Clamp(_at, 0, _most), Math.Clamp(_goal, 0, _most));

        // Whole pixels of the window, or the parts of a row would jitter against each other.
        var pixel = Node.WorldScale.X * Widgets.Zoom;
        var shown = MathF.Round(_at * pixel) / pixel;
        content.Area.OffsetLow = content.Area.OffsetHigh = IsAcross ? new(-shown, 0) : new(0, shown);
        More?.IsOn = _at < _most - 1;
        if (Bar is not { } bar) return;
        bar.IsOn = _most > 1;
        if (!bar.IsOn) return;
        var (size, offset, place) = (bar.Area.OwnSize, bar.Area.OffsetLow, (View - BarLength) * _at / _most);
        (size[Axis], offset[Axis]) = (BarLength, IsAcross ? place : -place);
        (bar.Area.Size, bar.Area.OffsetLow) = (size, offset);
    }

    private float BarLength => MathF.Min(View, MathF.Max(ShortestBar, View * View / MathF.Max(1, _length)));

    private void Hang(Node content)
    {
        _hung = content;
        var area = content.Area;
        area.AnchorLow = IsAcross ? Vector2.Zero : new(0, 1);
        area.AnchorHigh = IsAcross ? new(0, 1) : Vector2.One;
        area.Pivot = IsAcross ? new(0, 0.5f) : new(0.5f, 1);
    }
}
