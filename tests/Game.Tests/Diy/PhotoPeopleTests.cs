/*
 * Tests characters made from photos, from the camera or album through cutting out, saving,
 * restoring, editing and deleting. The tests share one Playroom per test, which the constructor
 * prepares through PhotoStudio. Some make a character directly with Photograph, others play the
 * screens with text commands, where each command relies on the screen that the previous one
 * opened. LooksOf reduces a character to comparable values, so that it can be compared with its
 * copies or with itself after a restart. Objects must be found again by their id after a restart,
 * while files are changed only once the game has quit.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Engine.Tests.Storage;
using Game.App.Storing;
using Game.Characters;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Guided;
using Game.Picker;
using Game.Places;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.Tests.Diy;

/// <summary>Tests characters that are made from photos of people and teddies.</summary>
public sealed class PhotoPeopleTests : IDisposable
{
    private const DiyObjectType OnePhoto = DiyObjectType.MultiCharacterMask3;
    /// <summary>
    /// Starts on the page of characters, so a test must first tap Everybody unless that page is
    /// already open.
    /// </summary>
    private const string ToPhotoSource = "tap New, wait 0.7, tap NewFriend/Sheet/Panel/Photo, wait 0.3";
    /// <summary>
    /// Ends where the album is asked for. What appears then depends on the pictures, the access and
    /// the guide.
    /// </summary>
    private const string ToAlbum = $"{ToPhotoSource}, tap CameraOrAlbum/Sheet/Panel/Album, wait 0.5";

    private readonly Playroom room = new("Serialized_Home", Playroom.GameContent);

    /// <summary>
    /// Runs before each test. A test that loads another scene has to enter the studio again.
    /// </summary>
    public PhotoPeopleTests() => PhotoStudio.Enter(room);

    public void Dispose() => room.Dispose();

    [Theory]
    [InlineData(V3B.Preset.Small)]
    [InlineData(V3B.Preset.Medium)]
    [InlineData(V3B.Preset.Big)]
    [InlineData(V3B.Preset.Toy)]
    [InlineData(V3B.Preset.BigUpright)]
    public void A_photographed_character_looks_the_same_after_a_restart(V3B.Preset size)
    {
        var character = Photograph(size);
        var id = character.Name;
        var looks = LooksOf(character);
        // The number of photographed parts depends on the body shape: a teddy has 6, a big upright
        // person 2 and the others here have 9. Parts without a photo have an empty fingerprint.
        Assert.Equal(size switch { V3B.Preset.Toy => 6, V3B.Preset.BigUpright => 2, _ => 9 }, looks.Count(static part => part.Photo != ""));
        // Sprites without a picture are left out, since their bounds would say nothing about the
        // visible height.
        var top = character.AllBelow<Sprite>().Where(static part => part.Picture is not null).Max(static part => part.Bounds.Max.Y);
        Assert.InRange(top - character.Position.Y, 1.5f, 5);

        room.Restart();
        room.Run(2);

        var restored = Find(id);
        Assert.Equal(looks, LooksOf(restored));
        Assert.True(restored.Get<Draggable>()!.CanBePickedUp);
        // The picker lists characters without the device id, so the id must be shortened before
        // the cell is looked up.
        var cell = ObjectPicker.CharacterInstance!.GetSilhouette(DIYObjectLibrary.GetNameWithoutDeviceId(id));
        Assert.True(cell is { HasDisplayImage: true, selected: true });
        Assert.Empty(room.Problems);
    }

    [Theory]
    [InlineData(V3B.Preset.Small)]
    [InlineData(V3B.Preset.Medium)]
    [InlineData(V3B.Preset.Big)]
    public void Photographed_characters_wear_glasses_in_front_of_their_eyes(V3B.Preset size)
    {
        var character = Photograph(size);
        // The head is measured before the glasses are put on, so they can't influence its bounds.
        var head = character.Get<CreateCharacterFromImages>()!.GetBodyPart("Head")!.Get<Sprite>()!.Bounds;
        var glasses = room.Put("Glasses", 0, -4);
        character.AllBelow<WearPoint>().Find(static point => point.Name == "nose")!.Snap(glasses.Get<Snappable>());
        room.Run(1);
        // Expresses the height of the glasses as a share of the head, with 0 at the chin and 1 at
        // the top. This makes one range fit all body sizes.
        Assert.InRange((glasses.Get<Box>()!.Bounds.Center.Y - head.Min.Y) / head.Size.Y, 0.4f, 0.65f);
    }

    [Fact]
    public void Characters_whose_body_is_one_photo_hold_items_beside_it()
    {
        var character = Photograph(V3B.Preset.MediumUpright);
        var hand = character.FindBelow<HoldPoint>()!;
        hand.Snap(room.Put("Cup", 0, -4).Get<Snappable>());
        room.Run(1);
        // The hand must be to the left of the body's centre, at a smaller X. A hand at the centre
        // would hold the cup in front of the photo.
        Assert.InRange(character.Position.X - hand.Object.Position.X, 0.3f, 0.6f);
    }

    /// <summary>If the game is killed before that save, the character and what it held must both still be there.</summary>
    [Fact]
    public void Deleting_a_character_saves_its_held_items_in_the_same_write()
    {
        var id = Photograph(V3B.Preset.Toy).Name;
        // The list is copied before anything is deleted, because the library can't be asked for
        // the files of a character that is gone.
        var files = DIYObjectLibrary.Instance!.GetObjectFiles(OnePhoto, id)!.ToArray();
        // The callback runs inside the deletion. Delete is called there, but the files must still
        // exist at that moment and may disappear only by the time DeleteCharacter returns.
        Scenes.First<CharacterSpawner>()!.DeleteCharacter(id, () =>
        {
            DIYObjectLibrary.Instance.Delete(OnePhoto, id);
            Assert.All(files, static file => Assert.True(File.Exists(file)));
        });
        Assert.DoesNotContain(files, File.Exists);
    }

    /// <summary>The body parts are cut out of the photo where the outline has them.</summary>
    [Theory]
    [InlineData(V3B.Preset.Small, V3B.Preset.Big)]
    [InlineData(V3B.Preset.Big, V3B.Preset.Small)]
    public void The_head_is_cut_out_correctly_even_if_the_outline_has_the_wrong_size(V3B.Preset size, V3B.Preset outline) =>
        Assert.InRange(Vector3.Distance(ColourOfHead(size, size), ColourOfHead(size, outline)), 0, 40);

    /// <summary>Players needn't know which outline is for teddies, nor stand like a paper doll.</summary>
    [Theory]
    [InlineData(V3B.Preset.Toy, V3B.Preset.Medium)]
    [InlineData(V3B.Preset.Toy, V3B.Preset.Big)]
    [InlineData(V3B.Preset.Medium, V3B.Preset.Toy)]
    [InlineData(V3B.Preset.MediumUpright, V3B.Preset.Medium)]
    [InlineData(V3B.Preset.BigUpright, V3B.Preset.Big)]
    public void The_body_shape_in_a_photo_is_recognised_whichever_outline_was_chosen(V3B.Preset body, V3B.Preset outline)
    {
        // The photo shows one body shape while the outline is for another. The result must follow
        // the photo.
        var person = PhotoStudio.Photograph(body, outline: outline).Get<CreateCharacterFromImages>()!.PhotoCharacter;
        Assert.Equal(body, person.Preset);
        // Compares with a cut-out made without any outline. A missing limb or leftover backdrop
        // would change the filled share by more than 0.05.
        Assert.Equal(
            GetFilledShare(PhotoStudio.CutOut(PhotoStudio.GetPhoto(body))), GetFilledShare(new PixelBuffer(person.GetDisplayImage()!)), 0.05);
    }

    /// <summary>
    /// Plays through all screens: the page of characters, the viewfinder with its outlines, and the page for cutting out.
    /// </summary>
    [Fact]
    public void A_photo_taken_with_the_camera_becomes_a_character_with_the_chosen_name()
    {
        PhotoStudio.Show("Camera", "person-medium.png");
        const string toFinder =
            $"tap Everybody, wait 0.7, {ToPhotoSource}, tap CameraOrAlbum/Sheet/Panel/Camera, wait 0.5, tap Medium";

        room.Play($"{toFinder}, tap CameraScreen/Screen/Back, wait 0.5"); // leaving the viewfinder makes no character
        // Takes the photo twice, as Again discards the first one, and still only one character may
        // result.
        room.Play($"""
            {toFinder}, tap Shutter, wait 0.5, tap Again, wait 0.5, tap Shutter, wait 0.5
            tap Rename, wait 0.5, type Zoe, tap Workshop/NewName/Sheet/Panel/Submit, wait 0.7, tap Done, wait 2
            """);

        var zoe = Assert.Single(Scenes.All<DIYObject>(), static item => item.Type == OnePhoto);
        // The second value counts the body parts with a photo, so a character with the right name
        // but missing parts fails.
        Assert.Equal(("Zoe", 9), (zoe.DisplayName, LooksOf(zoe.Object).Count(static part => part.Photo != "")));
        Assert.NotNull(ObjectPicker.CharacterInstance!.GetSilhouette("Zoe"));
        // The page is open again, so that the new friend can be called.
        room.Play("expect visible CellZoe, key Escape, wait 0.5, expect visible Everybody");
        Assert.Empty(room.Problems);
    }

    /// <summary>A friend exists only once, however often the player takes the friend from the table.</summary>
    [Fact]
    public void An_own_character_can_be_called_sent_home_and_deleted_on_the_create_screen()
    {
        // Loading this scene replaces the one that the constructor prepared, so the studio is
        // entered again.
        Scenes.Load("Serialized_DIY_House_EmptyHouse");
        PhotoStudio.Enter(room);
        // The explanation is shown only as long as there are no own characters. It must be gone
        // once Zoe exists.
        room.Play("tap Create, wait 0.5, tap PeopleTab, wait 0.3, expect visible How, key Escape, wait 0.5");
        var zoe = PhotoStudio.Photograph(V3B.Preset.Medium, "Zoe").Name;
        room.Play("key Escape, wait 0.5, tap Create, wait 0.5, tap PeopleTab, wait 0.3, expect gone How, tap PeoplePage/Tray/1, wait 0.8");

        // Zoe already stands in the room after being photographed, so the first tap sends her
        // home.
        room.Play("tap Take, wait 1.5");
        Assert.DoesNotContain(Scenes.All<DIYObject>(), item => item.Name == zoe);
        // The second tap calls her back. The last two follow each other without a wait, which must
        // neither create a second Zoe nor leave her away.
        room.Play("tap Take, wait 1.5, tap Take, tap Take, wait 1.5");
        Assert.Single(Scenes.All<DIYObject>(), item => item.Name == zoe);
        Assert.True(ObjectPicker.CharacterInstance!.GetSilhouette("Zoe")!.selected);

        // Forgetting the friend also closes her panel, as there is nothing left to show.
        room.Play("tap OneThing/Sheet/Panel/Forget, wait 0.5, tap Farewell/Sheet/Panel/Yes, wait 0.5, expect gone OneThing/Sheet");
        Assert.DoesNotContain(Scenes.All<DIYObject>(), item => item.Name == zoe);
        Assert.Empty(room.Problems);
    }

    /// <summary>The photos of friends are sorted by body size and name, not by age.</summary>
    [Theory]
    [InlineData(V3B.Preset.Medium)]
    [InlineData(V3B.Preset.Big)]
    public void The_newest_character_is_first_on_the_create_screen_after_a_restart(V3B.Preset first)
    {
        Scenes.Load("Serialized_DIY_House_EmptyHouse");
        PhotoStudio.Enter(room);
        // Zoe is made first. With the size Big she also differs from Ann in the body size by which
        // the files are sorted.
        PhotoStudio.Photograph(first, "Zoe");
        PhotoStudio.Photograph(V3B.Preset.Medium, "Ann");
        // The game must have quit before the files are renamed, so that it reads the new names at
        // the next start.
        room.Quit();
        // Replaces what follows the last underscore, the time of the photo, by an older time. Both
        // characters are made within moments, so this sets them clearly apart.
        foreach (var file in Directory.GetFiles(DataFolder.Resolve("SavedPictures"), "*_Zoe#*"))
            File.Move(file, $"{file[..file.LastIndexOf('_')]}_20200101000000.png");
        room.Restart();
        room.Play("""
            scene Serialized_DIY_House_EmptyHouse, wait 1, tap Create, wait 0.5
            tap PeopleTab, wait 0.3, tap PeoplePage/Tray/1, wait 0.8
            """);
        // The first place in the tray opened this panel, so its name tells which character was
        // listed first.
        Assert.Equal("Ann", Scenes.Named("OneThing")!.Child("Sheet/Panel/Name")!.Get<Label>()!.Text);
    }

    /// <summary>The middle of the view shows a kitchen counter, on which a toy would be put.</summary>
    [Fact]
    public void New_photographed_characters_land_on_the_floor_and_not_on_furniture()
    {
        // ToArray makes all six characters now. Without it they would be made only when the
        // assertion goes through them, after the time to land has passed.
        var friends = Enumerable.Range(0, 6).Select(_ => Photograph(V3B.Preset.Small)).ToArray();
        room.Run(2);
        // IsType accepts no other kind of surface, so a character on the counter fails.
        Assert.All(friends, static friend => Assert.IsType<Floor>(friend.Get<Draggable>()!.LandedSurface));
    }

    /// <summary>The friend is a little taller than the child, but can't look over it.</summary>
    [Fact]
    public void A_photographed_child_dropped_on_another_child_is_seen_in_front_of_it()
    {
        var friend = Photograph(V3B.Preset.Medium);
        // Closes the page, which would otherwise lie over the room while the friend is dragged.
        room.Play("key Escape, wait 0.5");
        // The child is put slightly lower than the point to which the friend is dragged, at the
        // same X, so the two overlap.
        var child = room.Put("Ava", -4.5f, -4.8f);
        room.Drag(friend, new Vector2(-4.5f, -4.5f));
        room.Run(1.5);
        Assert.Equal(-4.5f, friend.Position.X, 0.2f);
        // A smaller Z is nearer to the viewer.
        Assert.True(friend.Position.Z < child.Position.Z);
    }

    [Fact]
    public void A_picture_chosen_from_the_album_becomes_a_character()
    {
        room.Play($"tap Everybody, wait 0.7, {ToAlbum}, wait 0.8"); // no picture was chosen, so the page of characters is back
        // From here on the album has a picture. The first visit is broken off and the second takes
        // it, so a single character shows that the first one left nothing behind.
        PhotoStudio.Show("Pictures", "person-big.png");
        room.Play($"{ToAlbum}, wait 0.3, key Escape, wait 1"); // the player doesn't take this picture
        room.Play($"{ToAlbum}, wait 0.3, tap ForPeople/Sizes/Big, tap AlbumFrame/Sheet/Take, wait 0.5, tap Done, wait 2");

        var character = Assert.Single(Scenes.All<DIYObject>(), static item => item.Type == OnePhoto);
        // The preset is read from the character itself, so it shows that the chosen size fits the
        // photo.
        Assert.Equal(V3B.Preset.Big, character.Get<CreateCharacterFromImages>()!.PhotoCharacter.Preset);
        Assert.Empty(room.Problems);
    }

    /// <summary>
    /// A phone held upright takes tall pictures. The whole person must fit in at once, and the space beside the picture isn't backdrop.
    /// </summary>
    [Fact]
    public void A_person_in_a_tall_album_picture_is_cut_out_from_head_to_foot()
    {
        var photo = PhotoStudio.Read("person-big.png");
        // Keeps a part of the photo that is taller than it is wide.
        photo.Crop(210, 0, 540, 720);
        // The cropped picture is written straight into the folder that serves as the album, since
        // PhotoStudio.Show takes the name of a prepared photo.
        File.WriteAllBytes(
            Path.Combine(Directory.CreateDirectory(DataFolder.Resolve("Devices/Pictures")).FullName, "tall.png"),
            photo.ToPicture().EncodePng());
        room.Play($"""
            tap Everybody, wait 0.7, {ToAlbum}, wait 0.3
            tap ForPeople/Sizes/Big, tap AlbumFrame/Sheet/Take, wait 0.5, tap Done, wait 2
            """);

        var person = Assert.Single(Scenes.All<DIYObject>(), static item => item.Type == OnePhoto)
            .Get<CreateCharacterFromImages>()!.PhotoCharacter;
        Assert.Equal(V3B.Preset.Big, person.Preset);
        // The expected share comes from the uncropped photo. Both are cropped to the person before
        // counting, so the different picture sizes don't matter, but cut-off feet or a filled
        // margin would.
        Assert.Equal(
            GetFilledShare(PhotoStudio.CutOut("person-big.png")), GetFilledShare(new PixelBuffer(person.GetDisplayImage()!)), 0.05);
        Assert.Empty(room.Problems);
    }

    /// <summary>A player who leaves before the end hears the guide again.</summary>
    [Fact]
    public void The_album_guide_is_shown_each_time_until_the_player_finishes_the_guide()
    {
        // Makes the guide count as not yet seen, so that the first visit shows it.
        TutorialSerializer.ResetTutorial(TutorialManager.Tutorials.PickImageIntroduction);
        PhotoStudio.Show("Pictures", "person-big.png");
        room.Play($"tap Everybody, wait 0.7, {ToAlbum}, expect visible FoxSays, key Escape, wait 0.5, expect gone FoxSays");
        // The guide must appear again, as Guides/Next couldn't be tapped otherwise. The second tap
        // finishes it.
        room.Play($"""
            {ToAlbum}, tap Guides/Next, wait 0.3, tap Guides/Next, wait 1
            expect visible AlbumFrame/Sheet/Take, key Escape, wait 0.5
            """);
        // On the third visit the album can be used without tapping through the guide.
        room.Play($"{ToAlbum}, wait 0.5, expect visible AlbumFrame/Sheet/Take");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Missing_access_to_the_album_is_explained_until_access_is_granted()
    {
        var pictures = DataFolder.Resolve("Devices/Pictures");
        Directory.CreateDirectory(Path.GetDirectoryName(pictures)!);
        // Puts a file where the folder of pictures should be. The album can't be opened as a
        // folder, which the game treats like refused access. The parent folder has to exist first.
        File.WriteAllText(pictures, "");

        // The game only learns from the system's answer that it may not see the album.
        room.Play($"tap Everybody, wait 0.7, {ToAlbum}, expect visible Refused/Sheet/Panel/Words, tap Refused/Sheet/Panel/Close, wait 0.5");
        // After the refusal is known, the choice between camera and album itself explains that
        // there is no album.
        room.Play($"{ToAlbum}, expect visible CameraOrAlbum/Sheet/Panel/NoAlbum");
        // The file must go before Show can create a folder with the same name.
        File.Delete(pictures);
        PhotoStudio.Show("Pictures", "person-big.png");
        // The choice is still open, so access must be noticed without leaving the screen.
        room.Play("tap CameraOrAlbum/Sheet/Panel/Album, wait 0.8, expect visible AlbumFrame/Sheet/Take");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_character_photographed_part_by_part_is_saved_only_if_the_player_finishes(bool isFinished)
    {
        PhotoStudio.Show("Camera", "person-medium.png");
        // Photographs part 0, the head. There must be no frame in the viewfinder for this kind of
        // character.
        room.Play("""
            tap Everybody, wait 0.7, tap New, wait 0.7, tap JumpingJack, wait 0.5
            expect gone CameraScreen/Screen/Scene/Aim/Frame, tap Shutter, wait 0.5, tap Done, wait 0.5
            """);
        // Skips part 1, Top, and photographs part 2, Pants.
        room.Play("tap NextPart, wait 0.6, tap Shutter, wait 0.5, tap Done, wait 0.5");
        // Parts 3 to 8 are skipped to reach the end. The other case leaves at this point, although
        // two photos have already been taken.
        if (isFinished) for (var part = 3; part < 9; part++) room.Play("tap NextPart, wait 0.6");
        else room.Play("tap CameraScreen/Screen/Back, wait 0.5");
        room.Run(2);

        var people = Scenes.All<DIYObject>().FindAll(static item => item.Type == DiyObjectType.MultiCharacter);
        Assert.Equal(isFinished ? 1 : 0, people.Count);
        Assert.Equal(isFinished, ObjectPicker.CharacterInstance!.GetSilhouette("Friend1") is not null);
        // One file for each of the two photos is expected, and none at all after leaving early.
        Assert.Equal(isFinished ? 2 : 0, Directory.GetFiles(DataFolder.Resolve("SavedPictures")).Length);
        if (isFinished)
        {
            // Order sorts the labels by name, so the result doesn't depend on the order in which
            // the rig lists its parts.
            Assert.Equal(
                ["Head", "Pants"],
                LooksOf(people[0].Object).Where(static part => part.Photo != "").Select(static part => part.Label).Order());
        }
        Assert.Empty(room.Problems);
    }

    [Theory]
    [InlineData("JumpingJack", "NextPart")]
    [InlineData("Paper", "StaysPaper")]
    public void A_part_photo_cannot_be_skipped_during_the_camera_introduction(string kind, string button)
    {
        // The introduction must count as not yet seen, or the button would skip the part.
        TutorialSerializer.ResetTutorial(TutorialManager.Tutorials.CameraIntroductionNew);
        PhotoStudio.Show("Camera", "person-medium.png");
        room.Play($"tap Everybody, wait 0.7, tap New, wait 0.7, tap {kind}, wait 0.7");
        // The picture on the sign stands for the current part. It is noted before the tap and must
        // be the same afterwards, while the introduction is still waiting for its next step.
        var wanted = PictureOnSign();
        room.Play($"tap {button}, wait 0.7, expect visible Introduction/Panel/Next");
        Assert.Equal(wanted, PictureOnSign());

        static Picture? PictureOnSign() => Scenes.First<TitleSign>()!.Object.Child("Icon")!.Get<Image>()!.Picture;
    }

    [Fact]
    public void Changes_to_a_character_appear_on_all_its_copies_and_are_kept_after_a_restart()
    {
        var first = Photograph(V3B.Preset.Medium);
        // Creates another object with the same id, so both show the same PhotoCharacter. It is
        // switched on by hand.
        var second = DiyCreatorList.Create(OnePhoto, first.Name)!;
        second.Active = true;
        var rig = second.Get<CreateCharacterFromImages>()!;
        var person = PhotoCharacter.Find(OnePhoto, first.Name)!;
        // Moves the head up by one and halves its width and height, but not its depth.
        var smaller = new TransformData(new Vector3(0, 1, 0), Quaternion.Identity, new Vector3(0.5f, 0.5f, 1));

        // The edits are made through the second copy and through the shared person, and never
        // through the first copy, which must follow all the same.
        rig.AddImageToBodyPart("ArmLeft", Plain(new Pixel(255, 0, 0)), shouldScale: true);
        rig.AddImageToBodyPart("Laugh", Plain(new Pixel(0, 0, 255)), shouldScale: true);
        person.SetPlacement("Head", smaller);
        var looks = LooksOf(second);
        Assert.Equal(looks, LooksOf(first));
        // Setting the left arm also sets the right one, so both have the same fingerprint.
        Assert.Equal(
            looks.Single(static part => part.Label == "ArmLeft").Photo, looks.Single(static part => part.Label == "ArmRight").Photo);
        // Laugh counts as an added animation, unlike the arm, which is a body part.
        Assert.Equal(["Laugh"], rig.AddedAnimations);
        // Images, scale and the remaining data are saved by separate calls. The comparison after
        // the restart needs what they write.
        rig.SaveEditedImages(imagesEdited: true);
        rig.SaveScale();
        rig.SerializeData();
        // Find accepts only one object with this id, so the copy has to be gone. The frame lets
        // the removal take effect before the restart.
        second.Destroy();
        room.RunFrame();

        room.Restart();

        Assert.Equal(looks, LooksOf(Find(first.Name)));
        Assert.Equal(["Laugh"], PhotoCharacter.Find(OnePhoto, first.Name)!.AddedAnimations);
    }

    [Fact]
    public void A_damaged_photo_file_affects_only_its_body_part_and_stray_files_are_ignored()
    {
        var id = Photograph(V3B.Preset.Small).Name;
        // These looks are the reference from which the restored character may differ in two parts
        // only.
        var looks = LooksOf(Find(id));
        room.Quit();
        var folder = DataFolder.Resolve("SavedPictures");
        // With a backup the game could repair the damaged file, and the test wouldn't see how it
        // copes without one.
        TemporaryData.DeleteBackups(DataFolder.Path);
        // The file keeps its valid name but no longer holds a picture. Single also makes sure that
        // there was just one photo of this part.
        File.WriteAllText(Directory.GetFiles(folder, "*_Top_*").Single(), "no picture");
        // Adds a newer photo, as if it had been saved just before the game ended.
        File.Copy(Directory.GetFiles(folder, "*_Head_*").Single(), Path.Combine(folder, $"{OnePhoto}_0_{id}_Pants_20990101000000.png"));
        // These names have a wrong or missing piece, or belong to a character without any body
        // part, and the files are empty. Loading must pass over them.
        foreach (var stray in (string[])["x_Ann#1_Head_1", "7_Ann#1_Head_1", "Ann", "0_Bea#1_display_1"])
            File.WriteAllText(Path.Combine(folder, $"{OnePhoto}_{stray}.png"), "");

        room.Restart();

        var restored = LooksOf(Find(id));
        // Except leaves the parts that look different from before. Top lost its photo and Pants
        // got a newer one, while all other parts are unchanged.
        Assert.Equal(["Pants", "Top"], restored.Except(looks).Select(static part => part.Label).Order());
        // Of two photos for the same part the newer one is used, so Pants now shows the copied
        // head.
        Assert.Equal(
            restored.Single(static part => part.Label == "Head").Photo,
            restored.Single(static part => part.Label == "Pants").Photo);
        // None of the stray files may become a character of its own.
        Assert.Single(Scenes.All<DIYObject>(), static item => item.Type == OnePhoto);
    }

    [Fact]
    public void Deleting_a_character_does_not_change_another_one_with_the_same_name()
    {
        var first = Photograph(V3B.Preset.Small, "Ann");
        // The name differs only in case, so the two could share files on some systems if their ids
        // were not told apart.
        var second = Photograph(V3B.Preset.Medium, "ann");
        Assert.NotEqual(first.Name.ToLowerInvariant(), second.Name.ToLowerInvariant()); // some file systems ignore upper and lower case
        var looks = LooksOf(second);
        first.Get<DIYObject>()!.Delete();

        room.Restart();

        // One character must be left, and it must look like the second one. This covers both a
        // file deleted by mistake and one left over from the first.
        Assert.Equal(looks, LooksOf(Assert.Single(Scenes.All<DIYObject>(), static item => item.Type == OnePhoto).Object));
    }

    [Fact]
    public void Deleting_the_last_own_character_lists_all_others_and_keeps_its_namesake()
    {
        // Another character in the game is also called Vessa, so the picker knows the name twice
        // until the own one is deleted.
        Photograph(V3B.Preset.Small, "Vessa");
        room.Play("tap Everybody, wait 1, tap Made, wait 1, tap Hanger, wait 1");
        var page = ObjectPicker.CharacterInstance!;
        page.OnDeleteButton();
        room.Play("wait 0.5, tap Farewell/Sheet/Yes, wait 1");
        // The page showed own characters only. With none left it must switch to the full list
        // instead of staying empty.
        Assert.True(page.CharacterPickerButtons.All(static button => button.Object.Active));
        // The selected button is drawn larger than the others, so exactly one may exceed 1.1.
        Assert.Single(page.CharacterPickerButtons, static button => button.DisplayArea.LocalScale.X > 1.1f);
        room.Play("key Escape, wait 1");
        // The own Vessa is gone, so this finds the namesake, which must still be present and
        // selected.
        Assert.True(page.GetSilhouette("Vessa")!.selected);
        Assert.Empty(room.Problems);
    }

    /// <summary>
    /// Fails if there is no such character and also if there are two, so it must not be used while
    /// copies exist.
    /// </summary>
    private static SceneObject Find(string id) => Assert.Single(Scenes.All<DIYObject>(), person => person.Name == id).Object;

    /// <summary>
    /// Lists label, photo, place and size of each part. Tuples and vectors compare by value, so two
    /// lists are equal exactly if every part matches in the same order.
    /// </summary>
    internal static List<(string Label, string Photo, Vector3 Place, Vector3 Size)> LooksOf(SceneObject character)
    {
        var rig = character.Get<CreateCharacterFromImages>()!;
        return [.. rig.CharacterDataList.Select(part => LookOf(part.bodyPartName))];

        (string, string, Vector3, Vector3) LookOf(string label)
        {
            // A part without its own photo gets an empty text, by which the tests count the
            // photographed parts.
            var photo = rig.IsSpriteSet(label) ? Fingerprint(rig.FetchCurrentImage(label)!) : "";
            return (label, photo, rig.GetBodyPart(label)!.LocalPosition, rig.GetBodyPart(label)!.LocalScale);
        }
    }

    /// <summary>
    /// Averages the visible pixels of the head for each channel from 0 to 255. Transparent pixels
    /// are left out, because the size of the empty margin would otherwise change the colour. Two
    /// averages can then be compared by their distance.
    /// </summary>
    private static Vector3 ColourOfHead(V3B.Preset size, V3B.Preset outline)
    {
        var seen = PhotoStudio.Photograph(size, outline: outline).Get<CreateCharacterFromImages>()!.FetchCurrentImage("Head")!.ReadPixels()
            .Where(static pixel => pixel.A != 0).ToList();
        return seen.Aggregate(Vector3.Zero, static (sum, pixel) => sum + new Vector3(pixel.R, pixel.G, pixel.B)) / seen.Count;
    }

    /// <summary>Returns how much of the cropped photo a person fills.</summary>
    private static double GetFilledShare(PixelBuffer photo)
    {
        // Crops the buffer that was passed in, so callers hand over one that they don't need
        // afterwards.
        ImageProcessor.AutoCrop(photo);
        // A pixel counts as filled from an alpha of 128, so faint edges are ignored. The cast
        // prevents a division of integers, which would give 0 for any share below 1.
        return photo.Pixels.Count(static pixel => pixel.A > 127) / (double)photo.Pixels.Length;
    }

    /// <summary>
    /// Hashes the raw bytes of the pixels, so photos are equal if their pixels are, even when they
    /// are different objects. Width and height aren't part of the hash.
    /// </summary>
    private static string Fingerprint(Picture photo) =>
        Convert.ToHexString(SHA256.HashData(MemoryMarshal.AsBytes(photo.ReadPixels().AsSpan())));

    /// <summary>
    /// The picture has 30 * 60 = 1800 pixels, so all three numbers have to be changed together.
    /// </summary>
    private static Picture Plain(Pixel colour) => Picture.FromPixels(30, 60, Enumerable.Repeat(colour, 1800).ToArray());

    /// <summary>
    /// Gives the new character two seconds in the room before a test looks at it. Tests that call
    /// PhotoStudio directly do without this wait.
    /// </summary>
    private SceneObject Photograph(V3B.Preset size, string name = "")
    {
        var character = PhotoStudio.Photograph(size, name);
        room.Run(2);
        return character;
    }
}
