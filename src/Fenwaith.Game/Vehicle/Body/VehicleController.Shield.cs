namespace Fenwaith.Game;

// The bubble that a player raises for a moment. Others take the owner's word for it, within limits.
public partial class VehicleController
{
    /// <summary>A message may overtake the reload by this much.</summary>
    private const float RemoteReloadShare = 0.9f;

    private double last_shield_activated, last_shield_deactivate;
    private bool shield_activated;
    private ShieldController? _shieldController;

    public Node? Shield { get; set; }
    public float ShieldTimeInSec { get; set; } = 1;
    public float ShieldReloadTimeInSec { get; set; } = 2;

    private ShieldController? ShieldBubble => _shieldController ??= Shield?.Get<ShieldController>();

    public bool ShieldActivated() => shield_activated;

    /// <summary>Whether it has reloaded.</summary>
    public bool IsShieldReload() => Clock.Now >= last_shield_deactivate + ShieldReloadTimeInSec;

    /// <summary>The owner raises it, and the others hear of it.</summary>
    public void ActivateMyShield()
    {
        if (IsDestroyed || shield_activated || !IsShieldReload()) return; // a held key asks in every frame
        ActivateShield();
        tankNetwork?.SendShieldActivated();
    }

    public void ActivateShield()
    {
        if (Shield == null || shield_activated || Clock.Now <= last_shield_deactivate + RemoteReloadShare * ShieldReloadTimeInSec) return;
        SetMyShield();
        last_shield_activated = Clock.Now;
        SetVisibility(is_visible: true);
        ShieldBubble?.ActivateShield();
        shield_activated = true;
    }

    public void DeactivateShield()
    {
        if (Shield == null || !shield_activated) return;
        last_shield_deactivate = Clock.Now;
        SetVisibility(is_visible: false);
        ShieldBubble?.DeactivateShield();
        shield_activated = false;
    }

    /// <param name="at">Where it was struck, if that is known.</param>
    public void HitShield(Vector3? at = null)
    {
        if (shield_activated) ShieldBubble?.PlayHit(at);
    }

    /// <summary>The own bubble doesn't stand in the own sight.</summary>
    public void SetMyShield() => RecursivelySetMyShield(Shield, isMine ? "MyTankCollider" : "Default");

    public void RecursivelySetMyShield(Node? obj, string layer_name)
    {
        if (obj != null) PutOnLayer(obj, Layers.Number(layer_name));
    }

    public void SetVisibility(bool is_visible)
    {
        if (Shield != null) Shield.IsOn = is_visible;
    }

    private void UpdateShield()
    {
        var secondsUp = (float)(Clock.Now - last_shield_activated);
        if (shield_activated)
        {
            if (ShieldBubble is { } bubble && secondsUp >= ShieldTimeInSec - bubble.AnimationDelayInSec) bubble.DeactivateShield();
            if (secondsUp >= ShieldTimeInSec) DeactivateShield();
        }
        if (isMine) _hud?.SetShieldIndicator(shield_activated ? 1 - secondsUp / ShieldTimeInSec : (float)(Clock.Now - last_shield_deactivate) / ShieldReloadTimeInSec);
    }
}
