namespace Fenwaith.Game;

public sealed partial class OtmManager
{
    /// <summary>The label of one vehicle and its two damage numbers: one for the player's hits, and one for all other damage.</summary>
    private sealed class TankItem
    {
        private readonly OtmManager _manager;
        private readonly Node tankTextTransform;
        private readonly OverheadLabel otm;
        private readonly HitOTM _ownHits, _otherHits;
        private int _shownHP = -1;
        private double _hiddenUntil;
        private bool _hasText, _hasBar;

        public TankItem(OtmManager manager, VehicleController tank, Node layer)
        {
            _manager = manager;
            tankController = tank;
            tankTextTransform = tank.CameraTarget!;
            otm = (tank.IsEnemy ? manager.otmEnemyTemplate : manager.otmFriendTemplate).Instantiate(layer).Get<OverheadLabel>()!;
            otm.Triangle.Color = otm.Text.Color = GameConfig.ColorOf(tank);
            otm.Node.IsOn = false;
            _ownHits = manager.otmOwnHitTemplate.Instantiate(layer).Get<HitOTM>()!;
            _otherHits = manager.otmHitTemplate.Instantiate(layer).Get<HitOTM>()!;
        }

        public VehicleController tankController { get; }
        public bool HasLabel => !IsGone && otm.Node.IsOn;

        /// <summary>Horizontal position of the label, in pixels from the left edge of the screen.</summary>
        public float LabelX => otm.Node.Position.X;

        public bool IsGone => tankController.IsGone || tankTextTransform.IsGone || otm.IsGone;

        public void Destroy()
        {
            otm.Node.Destroy();
            _ownHits.Node.Destroy();
            _otherHits.Node.Destroy();
        }

        public void PlaceLabel()
        {
            var isShown = IsShown(out var place);
            otm.Node.IsOn = isShown;
            if (!isShown) return;
            otm.Node.Position = new(MathF.Round(place.X), MathF.Round(place.Y + LabelOffset), 0);
            UpdateText();
        }

        public void ShowHit(int hitPoints, bool isOwn)
        {
            if (Clock.Now >= _hiddenUntil) (isOwn ? _ownHits : _otherHits).Add(hitPoints);
        }

        /// <summary>Places a damage number beside the label if there is room for it.</summary>
        public void PlaceHits(bool isOwn)
        {
            var hits = isOwn ? _ownHits : _otherHits;
            var isShown = hits.IsRunning && Clock.Now >= _hiddenUntil;
            if (isShown && _manager.TryProject(tankController, tankTextTransform.Position, out var place))
                hits.Place(place, otm, _manager);
            else hits.Node.IsOn = false;
        }

        /// <summary>Reserves the area of the vehicle's name, so that nothing covers it.</summary>
        public void ReserveArea()
        {
            if (otm.Node.IsOn && otm.Plate.IsOn) _manager.ReserveArea(otm.Plate.Position, otm.Plate.Area.Size);
        }

        public void HideFor(float seconds) => _hiddenUntil = Clock.Now + seconds;

        private bool IsShown(out Vector3 place)
        {
            place = default;
            if (Clock.Now < _hiddenUntil || tankController.IsDestroyed) return false;
            if (!tankController.IsSpotted && !_manager.IsAimedAt(tankController)) return false;
            if (tankTextTransform == _manager.playerCamera?.Target) return false;
            if (tankController.IsEnemy && GameManager.Instance is not { IsGameStarted: true }) return false;
            return _manager.TryProject(tankController, tankTextTransform.Position, out place)
                && _manager.IsLabelAllowed(tankController);
        }

        /// <summary>Updates the label's text if something has changed.</summary>
        private void UpdateText()
        {
            var hasBar = _manager.IsAimedAt(tankController);
            var hasText = _manager._named == tankController;
            if ((hasText, hasBar) == (_hasText, _hasBar) && (!hasText || _shownHP == tankController.CurrentHP)) return;
            _hasText = hasText;
            _hasBar = hasBar;
            _shownHP = tankController.CurrentHP;
            otm.Show(hasText ? TextOf(tankController) : "", hasBar);
            if (hasText) otm.Node.SetSiblingIndex(-1); // draws the label in front of the others
        }

        private static string TextOf(VehicleController vehicle)
        {
            var name = PlayerName.EscapeMarkup(vehicle.NickName);
            return string.Create(CultureInfo.InvariantCulture, $"{name} ({vehicle.CurrentHP}/{vehicle.MaxHP})");
        }
    }
}
