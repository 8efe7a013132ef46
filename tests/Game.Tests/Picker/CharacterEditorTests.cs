/*
 * Plays the editor for photographed characters and paper dolls in a room with the game's real
 * content and a simulated camera. The constants are pieces of a walk that the tests join into
 * longer ones: open the editor or create a paper doll, choose the camera, take a photo. A test
 * then reads the result from the character, its saved files or its card. Several restart the room,
 * after which objects must be looked up again because the old ones belong to the previous world.
 * AssertCharactersAfter holds the common steps of the tests that count characters.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Game.Diy.Editing;
using Game.Diy.People;
using Game.Picker;
using Game.Picker.Editing;
using Game.Tests.Behaviours;
using Game.Tests.Diy;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.Picker;

/// <summary>Tests the editor for characters made from photos, which also turns paper dolls into such characters.</summary>
public sealed class CharacterEditorTests : IDisposable
{
    /// <summary>
    /// Start of the path to the buttons on the editor's right page of parts. It ends with a slash,
    /// so a button's name can follow directly.
    /// </summary>
    private const string Buttons = "PeopleEditor/Sheet/Paper/Parts/";

    // Steps of a walk.
    private const string OpenEditor = "tap Everybody, wait 0.7, tap Made, wait 0.5, tap Hanger, wait 1, tap Change, wait 1";
    /// <summary>
    /// Ends with the camera open, so TakePhoto can follow directly. Where there is no camera, it
    /// ends in the editor.
    /// </summary>
    private const string CreatePaperDoll = "tap Everybody, wait 0.7, tap New, wait 0.7, tap NewFriend/Sheet/Panel/Paper, wait 0.6";
    /// <summary>
    /// Answers the question of where a photo comes from. It is needed before a photo for an
    /// existing character or a further part, but not before the first photo of a paper doll.
    /// </summary>
    private const string ChooseCamera = "tap CameraOrAlbum/Sheet/Panel/Camera, wait 0.6";
    /// <summary>
    /// Takes the picture and accepts the cut-out as proposed. It needs the camera screen to be
    /// open.
    /// </summary>
    private const string TakePhoto = "tap Shutter, wait 0.6, tap Cutting/Sheet/Paper/Done, wait 0.6";

    private readonly Playroom room = new("Serialized_Home", Playroom.GameContent);

    /// <summary>
    /// Runs for each test case, so each starts in a fresh room with the same picture in front of
    /// the camera.
    /// </summary>
    public CharacterEditorTests()
    {
        PhotoStudio.Enter(room);
        PhotoStudio.Show("Camera", "teddy.png");
    }

    /// <summary>
    /// The character on the editor's mat, recognized by its path. There is none while the editor is
    /// closed, so this may be used only while it is open.
    /// </summary>
    private static CreateCharacterFromImages EditedCharacter => Scenes.All<CreateCharacterFromImages>()
        .Find(static character => character.Path.StartsWith("PeopleEditor/", StringComparison.Ordinal))!;

    /// <summary>
    /// Characters made from a paper doll. Those from PhotoStudio.Photograph have other types, for
    /// example MultiCharacterMask3 for the medium preset, and are not counted here.
    /// </summary>
    private static List<DIYObject> PaperPeople =>
        Scenes.All<DIYObject>().FindAll(static item => item.Type == DiyObjectType.MultiCharacter);

    public void Dispose() => room.Dispose();

    [Fact]
    public void Undo_restores_the_size_of_a_body_part_even_after_a_new_photo()
    {
        var ann = PhotoStudio.Photograph(V3B.Preset.Medium, "Ann");
        room.Run(1.5);
        var head = ann.Get<CreateCharacterFromImages>()!.GetBodyPart("Head")!;
        room.Play(OpenEditor);
        // Goes back without taking a photo.
        room.Play($"""
            tap {Buttons}Head, pinch 1.2, wait 0.5, tap {Buttons}Camera, wait 0.6
            {ChooseCamera}, tap CameraScreen/Screen/Back, wait 0.6
            """);
        // The new photo sets the size back to 1, so the second pinch leads to 1.2 and not to 1.2 ×
        // 1.2 = 1.44.
        room.Play($"tap {Buttons}Head, tap {Buttons}Camera, wait 0.6, {ChooseCamera}, {TakePhoto}, pinch 1.2, wait 0.5");
        Assert.Equal(1.2f, head.LocalScale.X, 0.05f); // the same as on the mat, where a new photo begins with its normal size
        // There were two pinches, so two undos must lead back to the size before the first,
        // although a photo was taken between them.
        room.Play("tap PeopleEditor/Sheet/Undo, tap PeopleEditor/Sheet/Undo, wait 0.1");
        Assert.Equal(1, head.LocalScale.X, 0.001f);

        // The arrow leads from the head to the left arm, which is made smaller and then saved with
        // Done.
        room.Play($"tap PeopleEditor/Sheet/Paper/Mat/Previous, pinch 0.8, wait 0.5, tap {Buttons}Enough, tap {Buttons}Done, wait 1");
        var size = ann.Get<CreateCharacterFromImages>()!.GetBodyPart("ArmLeft")!.LocalScale;
        Assert.True(size.X < 1);
        room.Restart();
        // The variable ann refers to the world before the restart, so the character is found by
        // its type. Single also makes sure that it was loaded once.
        Assert.Equal(
            size,
            Assert.Single(Scenes.All<DIYObject>(), static item => item.Type == DiyObjectType.MultiCharacterMask3)
                .Get<CreateCharacterFromImages>()!.GetBodyPart("ArmLeft")!.LocalScale);
        Assert.Empty(room.Problems);
    }

    /// <summary>The kitchen counter, the oven and the floor are behind the leg, and the leg is behind the trousers.</summary>
    /// <param name="right">Where the part is touched, from 0 at its left edge to 1.</param>
    /// <param name="up">Where it is touched, from 0 at its lower edge to 1.</param>
    [Theory]
    [InlineData("LegLeft", 0.5f, 0.3f)]
    [InlineData("Pants", 0.3f, 0.5f)]
    public void A_tap_selects_the_visible_body_part_whatever_is_behind_it(string label, float right, float up)
    {
        PhotoStudio.Photograph(V3B.Preset.Medium, "Ann");
        room.Run(1.5);
        room.Play(OpenEditor);
        var part = EditedCharacter.GetBodyPart(label)!;
        var bounds = part.Get<Box>()!.Bounds;
        // Turns the two fractions into a point of the box. For a box from (1, 2) with the size (2,
        // 4), the values 0.5 and 0.3 give (2, 3.2).
        room.Tap(bounds.Min + bounds.Size * new Vector2(right, up));
        Assert.True(part.Get<Interactable>()!.IsSelected);
    }

    [Fact]
    public void A_body_part_has_a_minimum_size_and_a_new_photo_resets_the_size()
    {
        var head = PhotoStudio.Photograph(V3B.Preset.Medium, "Ann").Get<CreateCharacterFromImages>()!.GetBodyPart("Head")!;
        room.Run(1.5);
        // Without a limit, six pinches of 0.3 would shrink the head to about 0.0007 of its size.
        // The short waits keep them separate gestures.
        var pinches = string.Join(", ", Enumerable.Repeat("pinch 0.3, wait 0.3", 6));
        room.Play($"{OpenEditor}, tap {Buttons}Head, {pinches}");
        // The upper bound shows that the pinches worked at all, the lower one that they stopped in
        // time.
        Assert.InRange(head.LocalScale.X, 0.1f, 0.5f);
        room.Play($"tap {Buttons}Camera, wait 0.6, {ChooseCamera}, {TakePhoto}, tap {Buttons}Enough, tap {Buttons}Done, wait 1");
        Assert.Equal(1, head.LocalScale.X, 0.001f);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_pinch_on_a_body_part_is_saved_even_without_an_end_event()
    {
        var ann = PhotoStudio.Photograph(V3B.Preset.Medium, "Ann").Get<CreateCharacterFromImages>()!;
        room.Run(1.5);
        room.Play($"{OpenEditor}, tap {Buttons}Head, pinch 1.2, wait 0.5");
        Scenes.First<TransformationPlugin>()!.ScaleObject(1.2f); // changes the size without an event
        room.Play($"wait 0.1, tap {Buttons}Enough, tap {Buttons}Done, wait 1");
        // Both changes count, 1.2 × 1.2 = 1.44. If only the pinch with an event were saved, this
        // would be 1.2.
        Assert.Equal(1.44f, ann.GetBodyPart("Head")!.LocalScale.X, 0.05f);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Eating_photos_are_discarded_if_cancelled_halfway_and_saved_right_after_the_second()
    {
        var ann = PhotoStudio.Photograph(V3B.Preset.Small, "Ann").Get<CreateCharacterFromImages>()!;
        room.Run(1.5);
        room.Play($"{OpenEditor}, tap AddFace, wait 0.2, tap NewFaces/Eat, wait 0.6, {ChooseCamera}, {TakePhoto}");
        // Closes the question about the second photo. The first one has been taken by then, but
        // one half of the movement must not be kept.
        room.Play("tap CameraOrAlbum/Sheet/Panel/Close, wait 0.6, expect visible AddFace");
        Assert.Empty(ann.AddedAnimations);

        // The same again, this time with both photos. The film then plays by itself, which the
        // Pause button shows.
        room.Play($"""
            tap AddFace, wait 0.2, tap NewFaces/Eat, wait 0.6
            {ChooseCamera}, {TakePhoto}, {ChooseCamera}, {TakePhoto}, expect visible Pause
            """);
        // In the order in which the photos are taken: first the closed mouth, then the open one.
        string[] faces = ["EatMouthClose", "EatMouthOpen"];
        // Reads the save file while the editor is still open, so the photos can't have been saved
        // only by Done.
        Assert.Equal(faces, DIYImageDataSerializer.CharacterSaveData.Deserialize($"{ann.PhotoCharacter.Id}.JSON").AddedAnimationsData);
        // Checks the pictures themselves, too. A face named in the save file is useless if its
        // picture is not on the disk.
        Assert.All(faces, face => Assert.Contains(ann.PhotoCharacter.Files, file => file.Contains($"_{face}_") && File.Exists(file)));
        // A tap on a frame stops the film, so the button changes to Play. Escape leaves the film
        // and returns to the parts, where Done closes the editor.
        room.Play($"""
            tap FilmFrame, wait 0.2, expect visible Play, tap Play, wait 0.2, key Escape
            wait 0.5, tap {Buttons}Done, wait 1, expect gone {Buttons}Done
            """);
        Assert.Empty(room.Problems);
    }

    /// <summary>Laughing begins with the usual face, which is the photo of the head.</summary>
    [Fact]
    public void A_new_photo_of_the_head_replaces_the_old_one_on_the_film_strip()
    {
        var ann = PhotoStudio.Photograph(V3B.Preset.Small, "Ann").Get<CreateCharacterFromImages>()!;
        room.Run(1.5);
        room.Play($"{OpenEditor}, tap AddFace, wait 0.2, tap NewFaces/Laugh, wait 0.6, {ChooseCamera}, {TakePhoto}");
        // The first frame of laughing is the head, so the camera on the film strip replaces the
        // photo of the head and not one of the laugh.
        room.Play($"tap FilmFrame, wait 0.2, tap Film/Camera, wait 0.6, {ChooseCamera}, {TakePhoto}, expect visible FilmFrame");
        var frame = Scenes.All<FrameButton>().Find(static frame => frame.id == "Head")!;
        // Compares the picture objects, not their pixels: the frame must show the very photo that
        // the character now uses.
        Assert.Same(ann.PhotoCharacter.GetPhoto("Head"), frame.Object.Child("Frame/Face")!.Get<Image>()!.Picture);
        Assert.Empty(room.Problems);
    }

    /// <summary>The photo is saved at once, so the card has to show it, too.</summary>
    [Fact]
    public void The_card_of_a_character_shows_its_new_head_even_if_the_game_ends_in_the_editor()
    {
        PhotoStudio.Photograph(V3B.Preset.Small, "Ann");
        room.Run(1.5);
        var before = ReadCard();
        room.Play($"{OpenEditor}, tap {Buttons}Head, tap {Buttons}Camera, wait 0.6, {ChooseCamera}, {TakePhoto}");
        // Done was not tapped, so the card can be right only if it was updated together with the
        // photo.
        room.Restart();
        Assert.NotEqual(before, ReadCard());
        Assert.Empty(room.Problems);

        // Looks the card up on each call, because the picker from before the restart is gone, and
        // reads its pixels so that the two pictures can be compared by content.
        static Pixel[] ReadCard() => ObjectPicker.CharacterInstance!.GetSilhouette("Ann")!.Portrait!.ReadPixels();
    }

    /// <summary>
    /// The first photo is for the closed mouth, the second for the open one. Skip goes on to the
    /// next photo with the camera still open, so the second case takes its photo without choosing
    /// the camera again. Skipping both leads back to the parts with nothing added.
    /// </summary>
    [Theory]
    [InlineData(ChooseCamera + ", " + TakePhoto + ", " + ChooseCamera + ", tap Skip, wait 0.5", "EatMouthClose")]
    [InlineData(ChooseCamera + ", tap Skip, " + TakePhoto, "EatMouthOpen")]
    [InlineData(ChooseCamera + ", tap Skip, tap Skip, wait 0.5, expect visible AddFace", null)]
    public void One_or_both_eating_photos_can_be_skipped(string steps, string? face)
    {
        var ann = PhotoStudio.Photograph(V3B.Preset.Small, "Ann").Get<CreateCharacterFromImages>()!;
        room.Run(1.5);
        room.Play($"{OpenEditor}, tap AddFace, wait 0.2, tap NewFaces/Eat, wait 0.6, {steps}, expect gone Skip");
        // Without a face, the list must be empty rather than contain an entry for a skipped photo.
        Assert.Equal(face is null ? [] : [face], ann.AddedAnimations);
        Assert.Empty(room.Problems);
    }

    /// <summary>
    /// The first photo already puts the doll into the library, and leaving the editor puts it into
    /// the room. Declining removes it from both. In the last case Escape closes the question, so
    /// the doll is in the library but not yet in the room.
    /// </summary>
    [Theory]
    [InlineData("tap " + Buttons + "Done", 1, 1)]
    [InlineData("tap " + Buttons + "Close, wait 0.5, tap KeepHer/Sheet/Panel/Yes", 1, 1)]
    [InlineData("tap " + Buttons + "Close, wait 0.5, tap KeepHer/Sheet/Panel/No", 0, 0)]
    // The game ends while the character is still on the mat.
    [InlineData("tap " + Buttons + "Close, wait 0.5, key Escape, wait 0.5, expect visible " + Buttons + "Head", 0, 1)]
    public void A_paper_doll_with_one_photo_is_kept_unless_the_player_declines(string lastSteps, int inRoom, int inLibrary) =>
        AssertCharactersAfter($"{TakePhoto}, {lastSteps}", inRoom, inLibrary);

    /// <summary>
    /// A doll that stays paper has no photo that could have saved it, so here Done has to do so.
    /// </summary>
    [Fact]
    public void A_paper_doll_without_photos_is_kept_after_a_restart() =>
        AssertCharactersAfter($"tap StaysPaper, wait 0.6, tap {Buttons}Done", inRoom: 1, inLibrary: 1);

    /// <summary>
    /// Going back from the first photo must close the editor as well, not leave it open with an
    /// empty doll.
    /// </summary>
    [Fact]
    public void Leaving_before_the_first_photo_creates_no_character() =>
        AssertCharactersAfter($"tap CameraScreen/Screen/Back, wait 0.6, expect gone {Buttons}Done", inRoom: 0, inLibrary: 0);

    [Fact]
    public void Without_a_camera_a_new_paper_doll_opens_in_the_editor_immediately()
    {
        var camera = DataFolder.Resolve("Devices/Camera");
        Directory.Delete(camera, recursive: true);
        // A file now has the name of the camera's folder, so the folder can't simply be created
        // again.
        File.WriteAllText(camera, "");
        // The steps for creating a doll run after this change. No camera screen may appear, and
        // the doll can be finished at once.
        AssertCharactersAfter($"expect gone CameraScreen/Screen, tap {Buttons}Done", inRoom: 1, inLibrary: 1);
    }

    [Fact]
    public void Both_arms_of_a_new_character_change_together_until_another_part_is_chosen()
    {
        // The first photo is the head, the second the left arm. The pinch and the turn follow
        // while that arm is still chosen, so they must reach the right arm, too.
        room.Play($"""
            {CreatePaperDoll}, {TakePhoto}, tap {Buttons}ArmLeft, tap {Buttons}Camera, wait 0.6
            {ChooseCamera}, {TakePhoto}, pinch 1.2, wait 0.5, turn 20, wait 0.5
            """);
        var person = Assert.Single(Scenes.All<CreateCharacterFromImages>()).PhotoCharacter;
        Assert.Equal((1.2f, 1.2f), (GetSize("ArmLeft"), GetSize("ArmRight")));
        // The arms mirror each other: if one is turned by some angle, the other is turned by the
        // same angle the other way.
        Assert.Equal(person.GetPlacement("ArmLeft")!.Value.rotation.Z, -person.GetPlacement("ArmRight")!.Value.rotation.Z, 0.001f);
        // The turn and the pinch are undone one after the other, each for both arms at once.
        room.Play("tap PeopleEditor/Sheet/Undo, tap PeopleEditor/Sheet/Undo, wait 0.1");
        Assert.Equal((1, 1), (GetSize("ArmLeft"), GetSize("ArmRight")));
        // Choosing an arm by its button ends the coupling, so from now on the left one keeps its
        // size of 1.
        room.Play($"tap {Buttons}ArmRight, pinch 1.2, wait 0.5");
        Assert.Equal((1, 1.2f), (GetSize("ArmLeft"), GetSize("ArmRight")));
        room.Play($"drag {Buttons}Pants to {Buttons}Top, wait 0.2"); // dragging from one button to another moves no part
        room.Play($"tap {Buttons}Enough, wait 0.6, tap {Buttons}Done, wait 2");
        room.Restart();
        Assert.Equal(1.2f, Assert.Single(PaperPeople).Get<CreateCharacterFromImages>()!.GetBodyPart("ArmRight")!.LocalScale.X, 0.05f);
        Assert.Empty(room.Problems);

        // A part that was never changed has no placement and counts as size 1. Rounding to one
        // decimal hides the small inaccuracy of a pinch.
        float GetSize(string arm) => MathF.Round(person.GetPlacement(arm)?.scale.X ?? 1, 1);
    }

    /// <summary>Under the cards, a finger would press a button instead of taking hold of the part.</summary>
    [Fact]
    public void A_body_part_dropped_under_the_cards_returns_to_its_previous_position()
    {
        PhotoStudio.Photograph(V3B.Preset.Medium, "Ann");
        room.Run(1.5);
        room.Play($"{OpenEditor}, tap {Buttons}Head, wait 0.3");
        var head = EditedCharacter.GetBodyPart("Head")!;
        var position = head.Position;
        // A short drag stays on the mat and must be kept. It shows that the head can be moved at
        // all, without which the second check would mean nothing.
        DragHead(new Vector2(40, 0));
        Assert.NotEqual(position, head.Position);
        // The head has to return to where the last valid drag left it, not to where it was at
        // first.
        position = head.Position;
        DragHead(new Vector2(400, 0));
        Assert.Equal(position, head.Position);

        // Starts at the head's present position, which differs between the two drags. The short
        // runs let the game notice the press and the movement separately, and the last one lets
        // the head return.
        void DragHead(Vector2 pixels)
        {
            var finger = Camera.Main!.WorldToScreen(head.Position.Flat());
            room.Press(finger);
            room.Run(0.1);
            room.MoveTo(finger + pixels);
            room.Run(0.1);
            room.Release();
            room.Run(0.3);
        }
    }

    /// <summary>The name of a new character counts as taken after the first photo, except for this character.</summary>
    [Fact]
    public void The_name_of_a_new_character_can_be_submitted_unchanged() =>
        room.Play($"{CreatePaperDoll}, {TakePhoto}, tap {Buttons}Rename, wait 0.6, tap Submit, wait 0.6, expect gone Submit");

    [Fact]
    public void The_arrows_on_the_mat_are_shown_only_if_they_lead_to_another_part()
    {
        const string arrow = "PeopleEditor/Sheet/Paper/Mat/Next";
        // The head is the only part with a photo, so there is no other part to go to.
        room.Play($"{CreatePaperDoll}, {TakePhoto}, tap {Buttons}Head, expect gone {arrow}");
        // The left arm has no photo, but from there the arrow leads to the head. Having arrived,
        // it must disappear again.
        room.Play($"tap {Buttons}ArmLeft, wait 0.3, tap {arrow}, wait 0.3, expect gone {arrow}"); // only the head has a photo
    }

    [Theory]
    [InlineData("key Escape")] // asks whether to keep the character
    [InlineData($"tap {Buttons}Rename")]
    public void Pinching_does_not_resize_a_body_part_behind_a_question(string ask)
    {
        // The arm is chosen before the question opens, so the pinch would reach it if the question
        // didn't hold it back.
        room.Play($"{CreatePaperDoll}, {TakePhoto}, tap {Buttons}ArmLeft, wait 0.3, {ask}, wait 0.6, pinch 1.4, wait 0.5");
        // A placement exists only after a change, so null shows that the pinch had no effect at
        // all.
        Assert.Null(EditedCharacter.PhotoCharacter.GetPlacement("ArmLeft"));
    }

    [Fact]
    public void The_name_of_a_new_character_is_kept_even_if_the_game_ends_in_the_editor()
    {
        // The editor is not closed before the restart, so the name must be stored when it is
        // submitted.
        room.Play($"{CreatePaperDoll}, {TakePhoto}, tap {Buttons}Rename, wait 0.6, type Robin, tap Submit, wait 0.6");
        room.Restart();
        Assert.Single(ObjectPicker.CharacterInstance!.CharacterPickerButtons, static card => card is { IsDiy: true, DisplayName: "Robin" });
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Renaming_a_character_changes_the_name_on_its_card()
    {
        PhotoStudio.Photograph(V3B.Preset.Medium, "Ann");
        room.Play($"wait 1.5, {OpenEditor}, tap {Buttons}Rename, wait 0.6, type Pip, tap Submit, wait 0.6");
        // The card is still found under the old name Ann. Only the name it displays changes.
        Assert.Equal("Pip", ObjectPicker.CharacterInstance!.GetSilhouette("Ann")!.DisplayName);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Closing_the_editor_without_any_photo_creates_no_character()
    {
        // The doll has neither a photo nor a saved state, so Close leads back to the room without
        // asking whether to keep it.
        room.Play($"{CreatePaperDoll}, tap StaysPaper, wait 0.6, tap {Buttons}Close, wait 0.6, expect visible Everybody");
        Assert.Empty(PaperPeople);
        Assert.Empty(room.Problems);
    }

    /// <summary>Creates a paper doll with these steps, and checks how many characters there are before and after a restart.</summary>
    private void AssertCharactersAfter(string steps, int inRoom, int inLibrary)
    {
        // The steps start with the state in which CreatePaperDoll ends. The final wait lets the
        // editor close and the character arrive in the room.
        room.Play($"{CreatePaperDoll}, {steps}, wait 1.5");
        Assert.Equal(inRoom, PaperPeople.Count);
        room.Restart();
        // A restart must neither lose a character nor bring one into the room that was not there
        // before.
        Assert.Equal(inRoom, PaperPeople.Count);
        // Counted after the restart, so this shows what was stored. It may be more than in the
        // room, if the game ended while the character was being edited.
        Assert.Equal(inLibrary, DIYObjectLibrary.Instance!.GetTakenNamesFor(DiyObjectType.MultiCharacter).Count);
        Assert.Empty(room.Problems);
    }
}
