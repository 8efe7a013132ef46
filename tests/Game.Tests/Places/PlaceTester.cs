using System.Numerics;
using Engine.Audio;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Game.App.Audio;
using Game.App.Cameras;
using Game.App.Screens;
using Game.App.Touch;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.Characters;
using Game.Diy.ToyCamera;
using Game.Places;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Tests.Places;

/// <summary>Taps and carries every item in a place, and collects those that don't react or can't be reached.</summary>
internal sealed class PlaceTester : IDisposable
{
    private const float SecondsToLand = 2;
    private const float FingerRadius = 0.1f;
    private const float MaxSoundDuration = 20;
    private const float MaxSearchDuration = 60;
    private const int MaxFramesUntilSound = 10;

    private readonly HeadlessGame game;
    private readonly List<string> failures = [];
    private bool hasMovedItems;

    public PlaceTester(string place, IReadOnlyList<string> content)
    {
        game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = place, ContentFolders = content });
        game.RunUntil(static () => Scenes.First<GameLogic>() is { CurrentState: GameLogic.GameState.Running });
        Assert.Equal(place, Scenes.Active.Name); // the game replaces a scene that can't be opened by another
        SkipGreetings();
        game.Run(1);
    }

    public IReadOnlyList<string> Failures => [.. failures, .. game.Problems];

    public void Dispose() => game.Dispose();

    /// <summary>Taps until the characters that greet the player have finished talking.</summary>
    private void SkipGreetings()
    {
        for (var touch = 0; touch < 10 && InputHandler.Instance is not { EnableInputs: true }; touch++)
        {
            game.Press(Screen.Size / 2);
            game.RunFrame();
            game.Release();
            game.Run(0.5);
        }
        // Skips a tutorial that wants to show something.
        if (InputHandler.Instance is not { EnableInputs: true }) game.Play("key Escape, wait 0.5");
    }

    /// <summary>Opens closed furniture, since there may be items inside.</summary>
    public void OpenEverything()
    {
        foreach (var cover in Scenes.All<ICover>().Where(static cover => cover is Door or Cupboard))
        {
            if (!cover.IsClosed) continue;
            var furniture = (Component)cover;
            if (furniture.Object.FindBelow<Tappable>() is { } handle) Tap(handle.Object);
            if (cover.IsClosed) failures.Add($"{furniture.Path} doesn't open");
        }
    }

    /// <summary>Taps everything, loose items first, since a tap may close the cupboard that they are in.</summary>
    public void TapEverything()
    {
        foreach (var item in FindTouchableItems().OrderByDescending(static item => item.Get<Draggable>() is not null)) Tap(item);
        OpenEverything();
    }

    public void CarryEverything()
    {
        hasMovedItems = true;
        var items = Scenes.All<Draggable>().ConvertAll(static draggable => draggable.Object);
        foreach (var item in items.FindAll(static item => !IsOnHiddenShelf(item)))
        {
            Carry(item, new Vector2(-2.3f, 2));
            Carry(item, new Vector2(2.9f, -6));
        }
    }

    /// <summary>Drops items anywhere, characters and furniture included, and then looks for each of them.</summary>
    public void DropItemsAnywhere(int times, int seed)
    {
        hasMovedItems = true;
        var random = new Random(seed);
        for (var i = 0; i < times; i++)
        {
            var items = Scenes.All<Draggable>();
            Carry(
                items[random.Next(items.Count)].Object,
                new Vector2((random.NextSingle() + 0.1f) * (random.Next(2) * 14 - 7), random.NextSingle() * 12 - 6));
        }
        OpenEverything();
        foreach (var item in Scenes.All<Draggable>())
            if (!item.IsDestroyed) FindSpot(item.Object); // food may have been eaten meanwhile
    }

    private static List<SceneObject> FindTouchableItems() =>
    [
        .. Scenes.All<Collider>().Select(static collider => collider.Object)
            .Where(static item => item.Get<Tappable>() is not null || item.Get<Draggable>() is not null
                || item.Get<Generator>() is not null)
            .Where(static item => !IsOnHiddenShelf(item)).Distinct()
    ];

    /// <summary>Whether an item is on a moving shelf that is hidden at the moment, and will be visible again later.</summary>
    private static bool IsOnHiddenShelf(SceneObject item) => item.FindAbove<MovableShelf>() is { IsClosed: true };

    private void Tap(SceneObject item)
    {
        WaitForSilence();
        if (item.IsDestroyed || !item.IsActive || FindSpot(item) is not { } spot) return;
        var soundsBefore = GetSounds();
        game.Press(Camera.Main!.WorldToScreen(spot));
        game.Run(0.07);
        game.Release();
        for (var frames = 0; frames < MaxFramesUntilSound; frames++)
        {
            game.RunFrame();
            if (GetSounds().SetEquals(soundsBefore)) continue; // a sound that stops is an answer, too
            CloseScreens();
            return;
        }
        if (InputHandler.CameraMotions.Any) // a lift has started, and the camera moves with it
        {
            game.RunUntil(static () => !InputHandler.CameraMotions.Any);
            Tap(item);
            return;
        }
        failures.Add($"Nothing is heard when {item.Path} is tapped");
    }

    /// <summary>Closes screens that cover the place, such as that of the telescope or a recipe.</summary>
    private static void CloseScreens()
    {
        foreach (var screen in Scenes.All<IDialog>().Where(static screen => screen.IsOpen)) screen.Close();
    }

    private void Carry(SceneObject item, Vector2 distance)
    {
        // A butterfly may get in the way, so there is a second attempt.
        if (!TryLift(item, distance, out var isThere) && isThere && !TryLift(item, distance, out isThere) && isThere)
            failures.Add($"{item.Path} can't be carried: it is {item.Get<Draggable>()!.CurrentState}");
        if (!isThere || !item.Get<Draggable>()!.IsBeingDragged) return;
        Release(item);
        if (item.Get<Draggable>() is not { } draggable) return; // thrown away, eaten, or kept by a character
        if (!draggable.CanBePickedUp) failures.Add($"{item.Path} can't be picked up again: it is {draggable.CurrentState}");
        // A hat, or a pizza in a pan, may reach beyond the edge.
        if (IsHeldByCharacter(item) || item.Get<Snappable>() is { IsSnapped: true }) return;
        var bounds = item.Get<Box>()!.Bounds;
        if (bounds.Min.X < World.GetWorldLeftEdge - 0.01f || bounds.Max.X > World.GetWorldRightEdge + 0.01f
            || bounds.Min.Y < World.GetBottomOfTheWorld - 0.01f || bounds.Max.Y > World.GetTopOfTheWorld + 0.5f)
            failures.Add($"{item.Path} lies outside at {bounds.Min} to {bounds.Max}");
    }

    /// <param name="isThere">Whether the item still exists and isn't buried under others.</param>
    private bool TryLift(SceneObject item, Vector2 distance, out bool isThere)
    {
        game.Release();
        WaitForSilence(); // before looking for a spot, since characters move their hands
        isThere = false;
        if (item.IsDestroyed || !item.IsActive || FindSpot(item) is not { } spot) return false;
        isThere = true;
        var view = Camera.Main!.View;
        var soundsBefore = GetSounds();
        game.Press(Camera.Main.WorldToScreen(spot));
        game.Run(0.5);
        var isHeard = GetSounds().Except(soundsBefore).Any();
        var to = Vector2.Clamp(spot + distance, view.Min + new Vector2(0.1f), view.Max - new Vector2(0.1f));
        if (Vector2.Distance(spot, to) < 0.5f)
            to = Vector2.Clamp(spot - distance, view.Min + new Vector2(0.1f), view.Max - new Vector2(0.1f));
        for (var step = 1; step <= 6; step++)
        {
            game.MoveTo(Camera.Main.WorldToScreen(Vector2.Lerp(spot, to, step / 6f)));
            game.RunFrame();
        }
        if (item.Get<Draggable>() is { IsBeingDragged: true })
        {
            if (!isHeard) failures.Add($"{item.Path} is picked up without a sound");
            return true;
        }
        game.Release();
        game.Run(SecondsToLand); // another item that was picked up instead has to land first
        isThere = !item.IsDestroyed; // drinks may be emptied on the way
        return false;
    }

    private void Release(SceneObject item)
    {
        WaitForSilence();
        var isHeard = false;
        game.Release();
        for (var end = Time.Now + SecondsToLand; Time.Now < end;)
        {
            game.RunFrame();
            isHeard |= GetSounds().Any(static playing => !playing.Sound.IsLoop);
        }
        if (!isHeard) failures.Add($"{item.Path} lands without a sound");
    }

    /// <summary>
    /// Closes the toy camera's viewfinder, which covers other items until a photo is taken or the camera is tapped again.
    /// </summary>
    private static bool CloseViewfinder(SceneObject cover)
    {
        if (cover.Parent?.FindAbove<IngameScreenshot>() is not { } camera) return false;
        while (camera.CurrentState != IngameScreenshot.State.Dismissed) camera.OnTap();
        return true;
    }

    /// <summary>Scrolls to an item and returns a spot where nothing covers it. Waits until flying items have passed.</summary>
    private Vector2? FindSpot(SceneObject item)
    {
        var body = item.Get<Collider>()!;
        for (var end = Time.Now + MaxSearchDuration; Time.Now < end; game.Run(0.5))
        {
            if (item.IsDestroyed) return null;
            CloseScreens();
            MoveCameraTo(body.Bounds.Center);
            // Where only an edge is visible, the cover has to be moved first.
            if (FindSpotOn(body, out var cover, out var isEdge) is { } spot
                && !(isEdge && hasMovedItems && cover?.Get<Draggable>() is not null))
                return spot;
            if (cover is null || CloseViewfinder(cover)) continue;
            // After items were moved, some lie over others. Players can move those away, and characters with all that they hold.
            if (!hasMovedItems || (cover.Get<Draggable>() is null && !IsHeldByCharacter(item)))
                failures.Add($"{item.Path} can't be reached: {cover.Path} lies over it");
            return null;
        }
        if (!IsHeldByCharacter(item)) failures.Add($"{item.Path} is out of reach, at {body.Bounds.Center}");
        return null;
    }

    private void MoveCameraTo(Vector2 place)
    {
        Camera.Main!.Object.Position = new Vector3(place, Camera.Main.Object.Position.Z);
        Camera.Main.Get<Pan>()!.UpdateBounds(); // the place may be on another floor
        game.RunFrame();
        game.RunFrame();
    }

    /// <param name="cover">Another object that was touched there, preferably one that can be moved away.</param>
    /// <param name="isEdge">Whether the spot is too narrow for a finger.</param>
    private static Vector2? FindSpotOn(Collider body, out SceneObject? cover, out bool isEdge)
    {
        const int Steps = 9;
        Vector2? atAnEdge = null;
        cover = null;
        isEdge = false;
        for (var i = 0; i < Steps * Steps; i++)
        {
            // From the middle outwards.
            var column = (i % Steps + Steps / 2) % Steps;
            var row = (i / Steps + Steps / 2) % Steps;
            var spot = body.Bounds.Min + body.Bounds.Size * new Vector2((column + 0.5f) / Steps, (row + 0.5f) / Steps);
            if (!Camera.Main!.View.Contains(spot) || IsBehindButton(spot)) continue;
            var touched = FindTouchedObject(spot);
            if (touched != body.Object && cover?.Get<Draggable>() is null) cover = touched ?? cover;
            if (touched != body.Object) continue;
            // Items move a little when touched, together with what is in them.
            var finger = new Vector2(FingerRadius, 0);
            if (FindTouchedObject(spot + finger) == touched && FindTouchedObject(spot - finger) == touched) return spot;
            atAnEdge ??= spot;
        }
        isEdge = true;
        return atAnEdge;
    }

    private static SceneObject? FindTouchedObject(Vector2 spot) =>
        InputHandler.Instance!.GetCurrentHitForPosition(new Vector3(spot, 0)).Collider?.Object;

    private static bool IsHeldByCharacter(SceneObject item) => item.Parent?.FindAbove<Character>() is not null;

    private static bool IsBehindButton(Vector2 spot) =>
        Scenes.All<Button>().SelectMany(static button => button.Object.AllBelow<Image>())
            .Any(image => image.LocalBounds.Contains(Vector2.Transform(spot, image.Object.FromWorld)));

    private void WaitForSilence() =>
        game.RunUntil(static () => !GetSounds().Any(static playing => !playing.Sound.IsLoop), MaxSoundDuration);

    private static HashSet<(SoundSource Source, Sound Sound)> GetSounds() =>
    [
        .. Scenes.All<SoundSource>().Where(static source => source.IsPlaying && source.Get<AudioPlayer>() is null)
            .Select(static source => (source, source.Sound!))
    ];
}
