namespace Fenwaith.Game;

/// <summary>The visible part of a shell, with a trail that grows while the shell leaves the barrel.</summary>
public sealed class ShellVisual
{
    private Node? _activeNode;
    private float _shownTrailLength;

    public required Node Node { get; init; }

    /// <summary>Replaces <see cref="Node"/> for an enemy's shell. Null if the shells of enemies look the same.</summary>
    public Node? EnemyNode { get; init; }

    /// <summary>The light around a rocket's flames. Close to the camera it shrinks, like the effects of a hit.</summary>
    public Node? GlowNode { get; init; }

    public float TrailLength { get; init; } // length of the trail in metres, or 0 without one

    public void Show(bool isEnemy)
    {
        Hide();
        _activeNode = isEnemy ? EnemyNode ?? Node : Node;
        _activeNode.IsOn = true;
        _shownTrailLength = 0;
    }

    public void Hide() => _activeNode?.IsOn = false;

    /// <summary>Lengthens the trail, and keeps the shell visible at any distance.</summary>
    /// <param name="shell">The shell's own node.</param>
    /// <param name="distance">Distance that the shell has flown since the last call, in metres.</param>
    public void Update(Node shell, float distance)
    {
        var scale = EffectScale.GetForShot(shell.Position);
        if (TrailLength > 0)
        {
            _shownTrailLength = Math.Min(_shownTrailLength + distance, TrailLength);
            _activeNode?.LocalScale = new(scale, scale, _shownTrailLength / TrailLength);
        }
        else
        {
            shell.LocalScale = new(scale); // a rocket's smoke could otherwise hide the target
            GlowNode?.LocalScale = new(EffectScale.GetForHit(shell.Position) / scale);
        }
    }
}
