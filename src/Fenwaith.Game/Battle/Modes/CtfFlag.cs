namespace Fenwaith.Game;

/// <summary>
/// A team's flag and its home position. A vehicle can carry the flag. If the vehicle is destroyed, the flag stays on the wreck.
/// </summary>
public sealed class CtfFlag : CtfPortal
{
    private const float MarkHeight = 7.5f, CarriedScale = 0.6f, PoleDepthInVehicle = 2, PoleDepthInWreck = 0.8f, MaxGroundDistance = 200;

    /// <summary>
    /// Distance between the crosshair and a flag that the player carries, in metres. The flag is to the left of the crosshair.
    /// </summary>
    private const float BesideAim = 1;

    /// <summary>Height of the crosshair above the foot of a flag that the player carries, in metres.</summary>
    private const float BelowAim = 2;

    /// <summary>The visible flag, with pole and cloth.</summary>
    public required Node Flag { get; init; }

    /// <summary>The vehicle or wreck that has the flag. Null while the flag is in its home position.</summary>
    public VehicleController? Carrier { get => field.OrNull(); internal set; }

    /// <summary>Whether the player on this computer is carrying the flag.</summary>
    public bool IsWithPlayer => Carrier is { isMine: true, IsDestroyed: false };

    /// <summary>
    /// Whether the flag is visible. It is hidden while an enemy who hasn't been spotted carries it, because it would reveal their position.
    /// </summary>
    private bool IsVisible =>
        Carrier is not { } carrier || carrier.isMine || carrier.IsDestroyed || carrier.IsSpotted || !carrier.IsEnemy;

    public override Vector3 CurrentPosition => (Trophy ?? Carrier?.Node ?? Node).Position;

    /// <summary>Where the marker is shown. For a player who is returning their own flag, this is the flag's home position.</summary>
    public override Vector3 MarkerPosition =>
        (IsWithPlayer && !IsEnemy ? Node.Position : CurrentPosition) + new Vector3(0, MarkHeight, 0);

    public override float TakingProgress =>
        Claimant == null ? 0 : Math.Clamp((float)((Clock.Now - ClaimedAt) / SecondsToClaim), 0, 1);

    /// <summary>A node next to the other team's flag. This flag is shown there once the other team has captured it.</summary>
    internal Node? Trophy { get; set; }

    /// <summary>Id of the player whose vehicle has the flag, according to the room. 0 if nobody has it.</summary>
    internal int HolderId { get; set; }

    /// <summary>When the flag was last taken or returned.</summary>
    internal double MovedAt { get; set; }

    /// <summary>Where the flag was before it was last taken or returned.</summary>
    internal Vector3 TakenFrom { get; set; }

    /// <summary>Whether this client also saw the carrier near the flag when the carrier took it.</summary>
    internal bool IsTakingConfirmed { get; set; }

    /// <summary>The vehicle that is currently taking or delivering the flag.</summary>
    internal VehicleController? Claimant { get => field.OrNull(); private set; }

    /// <summary>Seconds until a vehicle has taken or delivered the flag, counting down to 1. 0 if no vehicle is doing so.</summary>
    public int SecondsLeft => Claimant == null ? 0 : (int)(SecondsToClaim * (1 - TakingProgress)) + 1;
    internal double RequestedAt { get; set; } = double.NegativeInfinity;

    /// <summary>When the carrier was disconnected or went missing. Null while the carrier is present.</summary>
    internal double? CarrierMissingSince { get; set; }
    private double ClaimedAt { get; set; }
    private float SecondsToClaim { get; set; }

    private readonly List<Model> _parts = [];

    public override void Started() => Flag.GetBelow(_parts);

    public override void LateFrame()
    {
        Flag.IsOn = IsVisible;
        var carrier = Trophy == null ? Carrier : null;
        var at = Trophy ?? carrier?.Node ?? Node;
        var top = carrier?.CameraTarget?.LocalPosition.Y ?? 0;
        Flag.Place(at.ToWorld(new(0, Math.Max(0, top - PoleDepthInVehicle), 0)), at.Rotation);
        Flag.LocalScale = new(carrier == null ? 1 : CarriedScale);
        var isOnWatched = carrier != null && carrier == GameManager.Instance?.playerCamera?.Followed;
        // The flag stays opaque on the vehicle that the camera follows.
        foreach (var part in _parts) part.BecomesSeeThrough = !isOnWatched;
        if (carrier is { IsDestroyed: true }) PutOnWreck(at.Position + new Vector3(0, top, 0));
        else if (carrier is { isMine: true } && Scenes.MainCamera is { } camera) PutBesideAim(carrier, camera.Node.Right);
    }

    /// <summary>
    /// Places the flag upright on a wreck, whatever the wreck's orientation. If the vehicle blew up without leaving a wreck, the flag
    /// stands on the ground.
    /// </summary>
    private void PutOnWreck(Vector3 above)
    {
        var mask = GameLayerUtils.GetAITankRaycastLayerMask();
        if (!Rays.Raycast(above, -Vector3.UnitY, MaxGroundDistance, mask, out var below)) return;
        Flag.Place(below.Point - new Vector3(0, PoleDepthInWreck, 0), Quaternion.Identity);
    }

    /// <summary>
    /// Keeps the flag clear of the player's crosshair, with the cloth pointing away from it. The pole is upright, unless the vehicle leans
    /// so far that the pole would cover the crosshair.
    /// </summary>
    private void PutBesideAim(VehicleController own, Vector3 right)
    {
        var up = own.Node.Up;
        var foot = Flag.Position - (right - up * Vector3.Dot(right, up)) * BesideAim;
        var missing = Math.Max(0, BesideAim + Vector3.Dot(foot - own.Node.Position, right));
        var pole = Vector3.UnitY * BelowAim - right * missing;
        Flag.Place(foot, Rotations.LookAlong(Vector3.Cross(Vector3.UnitY, right), pole));
    }

    public override bool IsOn(VehicleController vehicle) => Carrier == vehicle;
    public override bool CanBeTakenBy(VehicleController enemy) => Carrier == null && Contains(enemy);

    /// <summary>Starts the countdown for a vehicle that is taking or delivering the flag. Restarts it if another vehicle does so.</summary>
    /// <returns>Whether the countdown has started.</returns>
    internal bool Claim(VehicleController? vehicle, float seconds)
    {
        if (vehicle == Claimant) return false;
        Claimant = vehicle;
        ClaimedAt = Clock.Now;
        SecondsToClaim = seconds;
        return vehicle != null;
    }
}
