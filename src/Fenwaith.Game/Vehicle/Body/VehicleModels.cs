namespace Fenwaith.Game;

/// <summary>Fades and hides the models of a vehicle that is in the way of the camera. Shells still hit it.</summary>
public sealed class VehicleModels(VehicleController vehicle)
{
    // What the last call of Hide has hidden
    private readonly List<Model> _hiddenModels = [];
    private readonly List<Emitter> _hiddenEmitters = [];

    private readonly List<Model> _fadingModels = []; // only used in the setter of Opacity, where a new list would be garbage

    /// <summary>Opacity of the vehicle and its wreck, from 0 to 1.</summary>
    public float Opacity
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            _fadingModels.Clear();
            vehicle.IntactModel?.GetBelow(_fadingModels);
            vehicle.Wreck.Model?.GetBelow(_fadingModels);
            foreach (var model in _fadingModels) model.Opacity = value;
        }
    } = 1;

    /// <summary>Called when the camera is close to the vehicle or inside it.</summary>
    public void Hide()
    {
        _hiddenModels.Clear();
        vehicle.IntactModel?.GetBelow(_hiddenModels); // collected each time, because the guns may have been replaced
        // From inside the vehicle, the light of its force field would fill the screen.
        vehicle.Health.ForceField.Effect?.GetBelow(_hiddenModels);
        _hiddenEmitters.Clear();
        vehicle.IntactModel?.GetBelow(_hiddenEmitters);
        vehicle.EngineFire.Flames?.GetBelow(_hiddenEmitters);
        // Hides exhaust and flames, but not the muzzle flash.
        _hiddenEmitters.RemoveAll(static emitter => !emitter.Loops);
        SetEnabled(isEnabled: false);
    }

    /// <summary>Shows what the last call of <see cref="Hide"/> has hidden.</summary>
    public void Show() => SetEnabled(isEnabled: true);

    /// <summary>Hides the player's own vehicle with its shadow and wreck.</summary>
    public void HideInSniperView()
    {
        Hide();
        if (vehicle.IsDestroyed) SceneNodeUtils.DeActivate(vehicle.Wreck.Model);
        SceneNodeUtils.DeActivate(vehicle.Visibility.Shadow);
    }

    public void ShowAfterSniperView()
    {
        Show(); // needed for a destroyed vehicle too, because its gun is about to be moved to the wreck
        if (vehicle.IsDestroyed)
        {
            Opacity = 1; // only an intact vehicle fades in
            SceneNodeUtils.Activate(vehicle.Wreck.Model);
        }
        SceneNodeUtils.Activate(vehicle.Visibility.Shadow);
        vehicle.Spray.Restore(); // the water that the vehicle throws up
    }

    private void SetEnabled(bool isEnabled)
    {
        foreach (var model in _hiddenModels)
            if (!model.IsGone) model.IsEnabled = isEnabled;
        foreach (var emitter in _hiddenEmitters)
            if (!emitter.IsGone) emitter.IsEnabled = isEnabled;
    }
}
