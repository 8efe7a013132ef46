using Engine;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Screens;
using Game.Characters;
using Game.WorldModel;

namespace Game.Picker;

/// <summary>The button of a place that opens a catalogue. Meanwhile the place's own buttons make room.</summary>
public sealed class ObjectPickerDelegate : Component
{
    private static CharacterSpawner? charSpawner;

    [Setup] private Button objectPickerButton = null!;
    [Setup] private ObjectPicker.ObjectPickerType objectPickerType;
    [Setup] private CharacterSpawner characterSpawner = null!;
    [Setup] private float speedMultiplier = 100;

    private ObjectPicker? objectPicker;
    private Pan? pan;

    private bool IsForPeople => objectPickerType == ObjectPicker.ObjectPickerType.Character;

    /// <summary>Who brings people into the place that is open.</summary>
    public static CharacterSpawner? GetCharacterSpawner() => charSpawner.Alive();

    protected override void OnCreated()
    {
        objectPickerButton.OnClick += OpenObjectPicker;
        pan = Camera.Main?.Get<Pan>();
        objectPicker = IsForPeople ? ObjectPicker.CharacterInstance : ObjectPicker.ObjectInstance;
        if (objectPicker is not null) objectPicker.OnObjectPickerDismissedEvent += OnObjectPickerDismissed;
    }

    protected override void OnEnabled()
    {
        charSpawner = characterSpawner;
        if (!IsForPeople && !PlaceName.Here.IsOwn) Object.Active = false;
    }

    protected override void OnDestroyed()
    {
        objectPickerButton.OnClick -= OpenObjectPicker;
        if (objectPicker is not null) objectPicker.OnObjectPickerDismissedEvent -= OnObjectPickerDismissed;
    }

    [Operation]
    public void OpenObjectPicker()
    {
        charSpawner = characterSpawner;
        if (objectPicker.Alive() is not { } picker) return;
        if (IsForPeople && pan is not null)
        {
            pan.PanCamera(Pan.Direction.Down, speedMultiplier);
            pan.enableYAxis = false;
        }
        Foreground.PlaceButtons.Add(this);
        picker.Show();
    }

    private void OnObjectPickerDismissed()
    {
        Foreground.PlaceButtons.Remove(this);
        if (IsForPeople && pan.Alive() is { } view) view.enableYAxis = true;
    }
}
