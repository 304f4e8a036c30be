namespace Game;

/// <content>What the clips of a scene can ask for.</content>
public sealed partial class TalesCutsceneController
{
    public void SetDialogText(string text) => SetTalesText.SetTalesTextMessage.Broadcast(SetTalesText.TalesTextStyle.Dialog, text);

    public void SetNarrationText(string text) => SetTalesText.SetTalesTextMessage.Broadcast(SetTalesText.TalesTextStyle.Narrative, text);

    public void SetDialogSpeaker(string text) => SetTalesText.SetTalesSpeakerMessage.Broadcast(text);

    public void TriggerDialogAnimation(int anim) => TriggerDialogAnimationByName(SetDialogAnimation.GetMessageForAnimation(anim));

    public void TriggerNarrationAnimation(int anim) => TriggerNarrationAnimationByName(SetNarrationAnimation.GetMessageForAnimation(anim));

    public void TriggerDialogAnimationByName(string trigger) => TalesUI.SetDialogAnimationMessage.Broadcast(trigger);

    public void TriggerNarrationAnimationByName(string trigger) => TalesUI.SetNarrationAnimationMessage.Broadcast(trigger);

    public void PlaySound(string sound) => AudioAssistant.Shot(sound);

    public void PlayLoop(string sound) => AudioAssistant.main.ShotHandle(sound, volume: 1, loop: true);

    public void PlayLoopStop(string sound) => AudioAssistant.main.StopLoopingSound(sound);

    public void PlayLoopStopAll() => AudioAssistant.main.StopAllLoopingSounds();
}
