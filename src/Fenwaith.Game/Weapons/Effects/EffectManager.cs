namespace Fenwaith.Game;

/// <summary>Shows where a vehicle arrives that jumps from one place to another.</summary>
public sealed class EffectManager : Component
{
    private const float SecondsSeen = 10;

    private static EffectManager? _instance;

    static EffectManager() => GameHost.Fresh += static () => _instance = null;

    /// <summary>None in a scene without effects.</summary>
    public static EffectManager? Instance => _instance.OrNone() ?? (_instance = GameManagers.FindEffectManager()?.Get<EffectManager>());

    public Template? teleporter_transfercomplete { get; set; }

    public void CreateTransportCompleteEffect(Vector3 transferPosition)
    {
        if (teleporter_transfercomplete is { } template) ObjectFactory.Instance.CreateTempSceneNode(SecondsSeen, template, transferPosition, Quaternion.Identity);
    }
}
