namespace Fenwaith.Game;

// Members that only pass calls on.
public sealed partial class TankNetwork
{
    public void Setup(bool isMine) => _updates?.Vehicle.Setup(isMine);

    public void OnNetworkInstantiateReady()
    {
        if (_updates is { } updates && GameManager.Instance is { } battle) Join(battle, updates);
    }
}
