namespace Fenwaith.Game;

/// <summary>
/// Calls separate methods in even and odd frames and physics steps, so that subclasses can spread their work over two frames. The first
/// frame counts as even.
/// </summary>
public abstract class GameBehaviour : OptimBehaviour
{
    private bool _isEvenFrame, _isEvenFixedFrame;

    public override void OnFrame()
    {
        _isEvenFrame = !_isEvenFrame;
        if (_isEvenFrame) UpdateEvenFrame();
        else UpdateOddFrame();
    }

    public override void OnPhysicsStep()
    {
        _isEvenFixedFrame = !_isEvenFixedFrame;
        if (_isEvenFixedFrame) FixedUpdateEvenFrame();
        else FixedUpdateOddFrame();
    }

    protected virtual void UpdateOddFrame() { }
    protected virtual void UpdateEvenFrame() { }
    protected virtual void FixedUpdateOddFrame() { }
    protected virtual void FixedUpdateEvenFrame() { }
}
