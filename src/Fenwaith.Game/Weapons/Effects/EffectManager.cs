namespace Fenwaith.Game;

/// <summary>Shows an effect where a vehicle arrives after a teleport.</summary>
public sealed class EffectManager : Component, IRegistered
{
    private const float EffectSeconds = 10;

    public static EffectManager? Instance => Registry<EffectManager>.NewestComponent;

    public Template? teleporter_transfercomplete { get; set; }

    public void CreateTransportCompleteEffect(Vector3 transferPosition)
    {
        if (teleporter_transfercomplete is not { } template) return;
        ObjectFactory.Instance.CreateTempSceneNode(EffectSeconds, template, transferPosition, Quaternion.Identity);
    }
}
