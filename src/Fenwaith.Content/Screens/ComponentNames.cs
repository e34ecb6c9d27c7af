// Scenes contain these components under their older names, by which other code may look for them. Screens use the newer ones.
global using AimAssistButton = Fenwaith.Game.AutoAimSwitcher;
global using AnnouncerVoice = Fenwaith.Game.AudioList;
global using BaseCaptureBar = Fenwaith.Game.BaseProgressbar;
global using CameraTouchPad = Fenwaith.Game.JoyController;
global using ControllerKeyEditor = Fenwaith.Game.BlasterSetControls;
global using DamageNumber = Fenwaith.Game.HitOTM;
global using DriveJoystick = Fenwaith.Game.DigitalJoyuUI;
global using EnemyMarker = Fenwaith.Game.AssistedAimingStaticIndicator;
global using GunSight = Fenwaith.Game.GunSightuUI;
global using LayoutIndicator = Fenwaith.Game.SwitchEditor;
global using LeadMarker = Fenwaith.Game.AssistedAimingActiveIndicator;
global using OverheadLabels = Fenwaith.Game.OtmManager;
global using Reticle = Fenwaith.Game.GunSightIndicator;
global using StrafeButton = Fenwaith.Game.StrafeButtonController;
global using TeamIcons = Fenwaith.Game.TeamIconsController;
global using TeamLists = Fenwaith.Game.PanelTeamListuUI;
