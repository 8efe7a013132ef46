using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Navigation;
using Game.App.Storing;
using Game.App.Touch;
using Game.Characters;
using Game.Picker.Editing;
using Game.WorldModel;
using Game.WorldModel.Made;
using static Game.Guided.TutorialManager;

namespace Game.Picker;

// Spawning the chosen item in the open place.
public sealed partial class ObjectPicker
{
    private const string BirthdayScene = "DIY_Birthday_Scene";
    private const string PicnicScene = "DIY_Picnic_Scene";

    /// <summary>Raised when an item was spawned that a tutorial may be waiting for.</summary>
    public static event Action<SceneObject>? onObjectSpawnedEvent;

    /// <summary>Raised when bunting was spawned, which a tutorial is waiting for.</summary>
    public static event Action? onBuntingSpawnedEvent;

    /// <summary>Raised when furniture was chosen, which has to be placed. Arguments: the piece, and whether it is new.</summary>
    public event Action<SceneObject, bool>? onStaticDiyObjectSelectedEvent;

    /// <summary>The item that was spawned last; null after it was destroyed.</summary>
    public SceneObject? LastTaken { get => field.Alive(); private set; }

    /// <param name="dragOnSpawn">Whether the item appears under the finger. Otherwise it falls from the middle of the view.</param>
    public void SpawnObject(DiyObjectType diyObjectType, string objectName, bool dragOnSpawn)
    {
        if (DiyCreatorList.Create(diyObjectType, objectName) is not { } thing) return;
        LastTaken = thing;
        TellLessons(thing);
        var isPiece = thing.Get<DIYStaticObject>() is not null;
        var place = FindSpawnPosition(dragOnSpawn, isPiece);
        thing.Position = place;
        thing.Active = true;
        if (!dragOnSpawn) Arrival.Put(thing, place);
        if (isPiece) HandToEditor(thing);
        else if (thing.Get<Draggable>() is { } draggable) HandToWorld(draggable, dragOnSpawn);
        if (PlaceName.Here.Scene == StorageKeys.SERIALIZED_COZY_HOME_SCENE_NAME) HomeDesignerItemTracker.UpdateCozyHomeItemsCount();
    }

    /// <param name="isPiece">Whether the item has to be placed, for which the catalogue closes.</param>
    private static Vector3 FindSpawnPosition(bool isUnderFinger, bool isPiece)
    {
        if (isUnderFinger && InputHandler.Instance is { } input) return new Vector3(input.CurrentTouchPosition, 0);
        var spread = new Vector2(Chance.Dice.NextSingle() * 2 - 1, Chance.Dice.NextSingle() * 2 - 1);
        return new Vector3(
            (isPiece && Camera.Main is { } camera ? camera.Object.Position.Flat() : Arrival.MiddleBesideCatalogue) + spread, 0);
    }

    /// <summary>Moves an item that was released over the catalogue to the visible part of the place, so that it isn't lost.</summary>
    private void BringIntoView(Hit hit)
    {
        if (!IsOpen || Scenes.First<DragCoordinator>()?.Held is not { CanBeDragged: true } thing) return;
        if (InputHandler.Instance is not { } input || !Arrival.IsBehindCatalogue(input.CurrentTouchPosition)) return;
        thing.Withdraw();
        Arrival.PanelsAtTheRight.Add(this);
        Arrival.Put(thing.Object, thing.Object.Position);
        Arrival.PanelsAtTheRight.Remove(this);
        thing.Fall();
    }

    /// <summary>Lets the player place a piece of furniture.</summary>
    public void HandToEditor(SceneObject piece)
    {
        Hide();
        if (IsIn(BirthdayScene) && piece.Name.Contains("Bunting", StringComparison.Ordinal) && !IsLearnt(Tutorials.Bunting))
            onBuntingSpawnedEvent.Raise();
        onStaticDiyObjectSelectedEvent.Raise(piece, true);
    }

    private static void HandToWorld(Draggable thing, bool isUnderFinger)
    {
        thing.Spawned();
        thing.Stabilize(unmute: false);
        InputHandler.Instance?.EnableInputs = true;
        if (isUnderFinger) DraggableSwapper.Swap(thing);
        else thing.Fall();
    }

    private static void TellLessons(SceneObject thing)
    {
        if (thing.Name.Contains("Chocolate Cake", StringComparison.Ordinal) && !IsLearnt(Tutorials.NewCake) && !IsIn(BirthdayScene))
            onObjectSpawnedEvent.Raise(thing);
        if (IsIn(PicnicScene) && !(IsLearnt(Tutorials.Apple) && IsLearnt(Tutorials.Ball))) onObjectSpawnedEvent.Raise(thing);
    }

    private static bool IsIn(string scene) => PlaceName.Here.Scene.Contains(scene, StringComparison.Ordinal);

    private static bool IsLearnt(Tutorials lesson) => TutorialSerializer.HasFinishedTutorial(lesson);
}
