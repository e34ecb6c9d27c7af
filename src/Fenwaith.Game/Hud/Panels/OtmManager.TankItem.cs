namespace Fenwaith.Game;

public sealed partial class OtmManager
{
    /// <summary>The label of one vehicle and its two damage numbers: one for the player's hits, and one for all other damage.</summary>
    private sealed class TankItem
    {
        private readonly OtmManager _manager;
        private readonly Node tankTextTransform;
        private readonly OverheadLabel otm;
        private readonly HitOTM _playerDamageNumber, _otherDamageNumber;
        private int _shownHitPoints;
        private double _hideEndTime;
        private bool _hasText, _hasBar;

        public TankItem(OtmManager otmManager, VehicleController vehicle, Node layer)
        {
            _manager = otmManager;
            tankController = vehicle;
            tankTextTransform = vehicle.CameraTarget!;
            otm = (vehicle.IsEnemy ? otmManager.otmEnemyTemplate : otmManager.otmFriendTemplate).Instantiate(layer).Get<OverheadLabel>()!;
            otm.Triangle.Color = otm.Text.Color = GameConfig.GetColor(vehicle);
            otm.Node.IsOn = false;
            _playerDamageNumber = otmManager.otmOwnHitTemplate.Instantiate(layer).Get<HitOTM>()!;
            _otherDamageNumber = otmManager.otmHitTemplate.Instantiate(layer).Get<HitOTM>()!;
        }

        public VehicleController tankController { get; }
        public bool HasLabel => !IsGone && otm.Node.IsOn;

        /// <summary>Horizontal position of the label, in pixels from the left edge of the screen.</summary>
        public float LabelX => otm.Node.Position.X;

        public bool IsGone => tankController.IsGone || tankTextTransform.IsGone || otm.IsGone;

        public void Destroy()
        {
            otm.Node.Destroy();
            _playerDamageNumber.Node.Destroy();
            _otherDamageNumber.Node.Destroy();
        }

        public void PlaceLabel()
        {
            var isVisible = IsLabelVisible(out var screenPosition);
            otm.Node.IsOn = isVisible;
            if (!isVisible) return;
            otm.Node.Position = new(MathF.Round(screenPosition.X), MathF.Round(screenPosition.Y + LabelOffset), 0);
            UpdateText();
        }

        public void ShowHit(int hitPoints, bool isByPlayer)
        {
            if (Clock.Now >= _hideEndTime) (isByPlayer ? _playerDamageNumber : _otherDamageNumber).Add(hitPoints);
        }

        /// <summary>Places a damage number beside the label if there is room for it.</summary>
        public void PlaceDamageNumber(bool isByPlayer)
        {
            var damageNumber = isByPlayer ? _playerDamageNumber : _otherDamageNumber;
            var isVisible = damageNumber.IsAnimating && Clock.Now >= _hideEndTime;
            if (isVisible && _manager.TryGetScreenPosition(tankController, tankTextTransform.Position, out var screenPosition))
                damageNumber.Place(screenPosition, otm, _manager.TakenAreas);
            else damageNumber.Node.IsOn = false;
        }

        /// <summary>Takes the area of the vehicle's name, so that nothing covers it.</summary>
        public void TakeNameArea(ScreenAreas areas)
        {
            if (otm.Node.IsOn && otm.NamePlate.IsOn) areas.Take(otm.NamePlate.Position, otm.NamePlate.Area.Size);
        }

        public void HideTemporarily(float seconds) => _hideEndTime = Clock.Now + seconds;

        private bool IsLabelVisible(out Vector3 screenPosition)
        {
            screenPosition = default;
            if (Clock.Now < _hideEndTime || tankController.IsDestroyed) return false;
            if (!tankController.IsSpotted && !_manager.IsAimedAt(tankController)) return false;
            if (tankTextTransform == _manager.playerCamera?.Target) return false;
            if (tankController.IsEnemy && GameManager.Instance is not { IsGameStarted: true }) return false;
            return _manager.TryGetScreenPosition(tankController, tankTextTransform.Position, out screenPosition)
                && _manager.IsLabelAllowed(tankController);
        }

        /// <summary>Updates the label's text if something has changed.</summary>
        private void UpdateText()
        {
            var hasBar = _manager.IsAimedAt(tankController);
            var hasText = _manager._nameSelection.Vehicle == tankController;
            if ((hasText, hasBar) == (_hasText, _hasBar) && (!hasText || _shownHitPoints == tankController.CurrentHP)) return;
            _hasText = hasText;
            _hasBar = hasBar;
            _shownHitPoints = tankController.CurrentHP;
            otm.Show(hasText ? GetLabelText(tankController) : "", hasBar);
            if (hasText) otm.Node.SetSiblingIndex(-1); // draws the label in front of the others
        }

        private static string GetLabelText(VehicleController vehicle)
        {
            var name = PlayerName.EscapeMarkup(vehicle.NickName);
            return string.Create(CultureInfo.InvariantCulture, $"{name} ({vehicle.CurrentHP}/{vehicle.MaxHP})");
        }
    }
}
